import { defineStore } from 'pinia'
import { AppointmentEntity, VehicleEntity } from '@/entities'
import { today, type Day } from '@/helpers/days'
import { storage } from '@/helpers/storage'
import { isInFleet } from './vehicleUse'

/** Pixels of an hour: the narrowest, the widest, and how much a step of the zoom adds. */
export const hourSizes = { least: 50, most: 200, step: 10 }

/** The vehicles' day: what is shown of it, and the lesson that is on its way to another vehicle. */
export const useVehiclesCalendarStore = defineStore('vehiclesCalendar', {
  state: () => ({
    date: today(),
    /** The day that has been read; another one must not look free. */
    loadedDate: null as Day | null,
    hourSize: Number.parseInt(storage.get('hourCellSize') ?? '', 10) || 100,
    hiddenVehiclesIds: [] as number[],
    /** Of the rows, by make. */
    vehicleOrder: 'asc' as 'asc' | 'desc',
    isLeftSidebarOpen: true,
    isRightSidebarOpen: true,

    /** The lesson in hand. */
    draggableAppointmentId: null as number | null,
    /** The vehicles that it can be given to. */
    validVehiclesIds: [] as number[],
    /** Whether the lesson's new vehicle is being saved. */
    isSaving: (_id: number): boolean => false,
  }),

  getters: {
    allVehicles: () => VehicleEntity.all().filter(isInFleet),
    activeVehicles(): VehicleEntity[] {
      const sign = this.vehicleOrder === 'asc' ? 1 : -1
      return this.allVehicles
        .filter(({ id }) => !this.hiddenVehiclesIds.includes(id))
        .sort((one, other) => sign * one.label.localeCompare(other.label))
    },
    draggableAppointment: ({ draggableAppointmentId }) => AppointmentEntity.find(draggableAppointmentId),
    /** It has a vehicle, which can be taken from it. */
    draggingProcess(): boolean {
      return Boolean(this.draggableAppointment?.primaryVehicleId)
    },
    isKnown: ({ date, loadedDate }) => date === loadedDate,
  },

  actions: {
    changeCellSize(direction: 1 | -1) {
      const size = this.hourSize + direction * hourSizes.step
      this.hourSize = Math.min(Math.max(size, hourSizes.least), hourSizes.most)
      storage.set('hourCellSize', this.hourSize)
    },
    stopAppointmentDragging() {
      this.draggableAppointmentId = null
      this.validVehiclesIds = []
    },
  },
})
