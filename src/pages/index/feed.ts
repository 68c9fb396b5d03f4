import type { HomeSection } from '@/apis/records/home'

export const keyOf = ({ type, cateId }: HomeSection) => `${type} ${cateId}`

/** A section that hasn't changed stays the same object, so that a reload draws nothing anew. */
export function keepUnchanged(next: HomeSection[], before: HomeSection[] = []): HomeSection[] {
  const known = new Map(before.map((section) => [JSON.stringify(section), section]))
  return next.map((section) => known.get(JSON.stringify(section)) ?? section)
}
