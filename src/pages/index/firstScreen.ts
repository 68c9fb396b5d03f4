import type { HomeSection } from '@/apis/records/home'
import { audioSectionConfigs } from './audioSections'

/** How many rows fit on the first screen, whatever section they belong to. */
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
  const showsOneItem = type in audioSectionConfigs
  if (showsOneItem) return 1
  const lists = Object.values(relevanceContent ?? {})
  return lists.flat().length
}
