import type { VehicleEntity } from '@/entities/VehicleEntity'

/** "Volkswagen Golf, 2022" */
export const titleOf = ({ make, model, year }: Pick<VehicleEntity, 'make' | 'model' | 'year'>) =>
  [`${make} ${model}`, year].filter(Boolean).join(', ')
