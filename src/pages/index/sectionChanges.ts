import type { HomeSection } from '@/apis/records/home'

export const getSectionKey = ({ type, cateId }: HomeSection) => `${type} ${cateId}`

/** Replaces unchanged sections by the previous objects. Vue then renders only those that have changed. */
export function reuseUnchangedSections(sections: HomeSection[], previous: HomeSection[] = []): HomeSection[] {
  const previousByContent = new Map(previous.map((section) => [JSON.stringify(section), section]))
  return sections.map((section) => previousByContent.get(JSON.stringify(section)) ?? section)
}
