import type { HomeSection } from '@/apis/records/home'

/** Identifies a section on the home tab. Two sections may have the same `cateId`. */
export const getSectionKey = ({ type, cateId }: HomeSection) => `${type} ${cateId}`

/** Replaces unchanged sections with the previous objects, so that Vue only renders the sections that have changed. */
export function reuseUnchangedSections(sections: HomeSection[], previousSections: HomeSection[] = []): HomeSection[] {
  const previousByContent = new Map(previousSections.map((section) => [JSON.stringify(section), section]))
  return sections.map((section) => previousByContent.get(JSON.stringify(section)) ?? section)
}
