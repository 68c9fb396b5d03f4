import type { HomeSection } from '@/apis/records/home'

export const getSectionKey = ({ type, cateId }: HomeSection) => `${type} ${cateId}`

/** Replaces unchanged sections by the previous objects. So Vue only renders the sections that have changed. */
export function reuseUnchangedSections(sections: HomeSection[], previousSections: HomeSection[] = []): HomeSection[] {
  const previousByContent = new Map(previousSections.map((section) => [JSON.stringify(section), section]))
  return sections.map((section) => previousByContent.get(JSON.stringify(section)) ?? section)
}
