import { topPage, type Page } from '@/navigation'

const playerPages = new Set<Page>()

/**
 * Registers a page that shows the mini player. Only such pages may start a sound. On all others a sound can only go on
 * or stop, since the user couldn't pause it there. Returns a function that takes the page off the list.
 */
export function registerPlayerPage(page: Page): () => void {
  playerPages.add(page)
  return () => playerPages.delete(page)
}

export const isPlayerPageOpen = () => topPage.value !== undefined && playerPages.has(topPage.value)
