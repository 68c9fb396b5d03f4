import { topPage, type Page } from '@/navigation'

const playerPages = new Set<Page>()

/**
 * Pages that show the mini player may start a sound. On all other pages a sound can only go on or stop, since the user
 * couldn't pause it there. Returns a function that takes the page off the list.
 */
export function registerPlayerPage(page: Page): () => void {
  playerPages.add(page)
  return () => playerPages.delete(page)
}

export const isPlayerPageOpen = () => topPage.value !== undefined && playerPages.has(topPage.value)
