import { defineStore } from 'pinia'
import { Child } from '@/entities'
import { ChildrenApi } from '@/services/ChildrenApi'
import { loadedList } from '@/stores/loadedList'

export const useChildrenStore = defineStore(
  'children',
  loadedList('Children', ChildrenApi.load, (children) => Child.create(children)),
)
