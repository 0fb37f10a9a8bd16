/*
 * Declares the routes of the vehicles' area: the overview, the calendar, and the page of one
 * vehicle with its sub-pages. The sub-pages have relative paths, so "mileage" of vehicle 7 is at
 * /vehicles/overview/7/mileage and shares the id of the page around it. Views are given as
 * functions with import(), which load them when they are needed.
 */
import type { RouteRecordRaw } from 'vue-router'
import { administrator, frame, page } from '@/router/page'

/**
 * A parent is given by the route's name, not by its path. Whoever renames 'vehicles' or
 * 'vehicles.vehicle' must change the parents that refer to it as well.
 */
export const vehicles: RouteRecordRaw[] = [
  frame(
    '/vehicles/overview',
    'vehicles',
    'route.vehiclesOverview',
    () => import('./overview/Vehicles.vue'),
    administrator,
  ),
  frame(
    '/vehicles/calendar',
    'vehicles.calendar',
    'route.vehiclesCalendar',
    () => import('./calendar/VehiclesCalendar.vue'),
    administrator,
  ),
  {
    ...frame(
      '/vehicles/overview/:id',
      'vehicles.vehicle',
      'route.vehicleDetails',
      () => import('./profile/Vehicle.vue'),
      { ...administrator, parent: 'vehicles' },
    ),
    children: [
      page(
        'mileage',
        'vehicles.vehicle.mileage',
        'route.vehicleMileage',
        () => import('./usage/VehicleMileage.vue'),
        { parent: 'vehicles.vehicle' },
      ),
      page(
        'fueling',
        'vehicles.vehicle.fueling',
        'route.vehicleFueling',
        () => import('./usage/VehicleFueling.vue'),
        { parent: 'vehicles.vehicle' },
      ),
      page(
        'service',
        'vehicles.vehicle.service',
        'route.vehicleService',
        () => import('./service/VehicleService.vue'),
        { parent: 'vehicles.vehicle' },
      ),
      page(
        'reservations',
        'vehicles.vehicle.reservations',
        'route.vehicleReservations',
        () => import('./reservations/VehicleReservations.vue'),
        { parent: 'vehicles.vehicle' },
      ),
      page(
        'expenses',
        'vehicles.vehicle.expenses',
        'route.vehicleExpenses',
        () => import('./expenses/VehicleExpenses.vue'),
        { parent: 'vehicles.vehicle' },
      ),
    ],
  },
]
