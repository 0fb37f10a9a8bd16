import { defineStore } from 'pinia'
import { Parent } from '@/entities'
import { ParentsApi } from '@/services/ParentsApi'
import { loadedList } from '@/stores/loadedList'

export const useParentsStore = defineStore(
  'parents',
  loadedList('Parents', ParentsApi.getParentsList, (parents) => Parent.create(parents)),
)
