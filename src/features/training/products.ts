import type { Product } from '@/services/purchase'

/** A companion's place is bought apart from the buyer's own. */
export const ticketProduct = (id: number, forCompanion: boolean, name?: string): Product => ({
  kind: forCompanion ? 'trainingCompanion' : 'training',
  id,
  name,
})
