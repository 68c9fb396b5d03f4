import type { HomeSection } from '@/apis/records/home'
import { audioSections } from './audioSections'

/** How many rows of all sections the first screen has room for. */
const FIRST_SCREEN_ROWS = 3

/** Returns the sections of which the user sees at least a part without scrolling. */
export function getFirstScreenSections(sections: HomeSection[]): HomeSection[] {
  let rowCount = 0
  return sections.filter((section) => {
    const startsOnFirstScreen = rowCount < FIRST_SCREEN_ROWS
    rowCount += countRows(section)
    return startsOnFirstScreen
  })
}

function countRows({ type, relevanceContent }: HomeSection): number {
  if (type in audioSections) return 1 // These sections show only one of their items.
  const lists = Object.values(relevanceContent ?? {})
  return lists.flat().length
}
