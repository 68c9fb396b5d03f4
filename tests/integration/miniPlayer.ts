/** What the browser tests about the mini player share. */

import { expect, type Page } from '@playwright/test'
import { getTopPage } from '../support/pageActions.ts'
import { swipe } from '../support/swipe.ts'

export const getMiniPlayer = (page: Page) => getTopPage(page).getByLabel('正在收听')

/**
 * Expects that the mini player on the top page covers nothing that the user needs. It may cover content that scrolls,
 * as long as the user can scroll that content away from it.
 */
export async function expectNothingCovered(page: Page) {
  await expect(getTopPage(page).locator('.mini')).not.toHaveClass(/collapsed/)
  await expect.poll(() => findCoveredContent(page, 'fixed'), `fixed content of ${page.url()}`).toEqual([])
  // After a swipe, the player collapses and covers nothing. On a page that is too short to scroll, it doesn't collapse, so
  // there must be nothing below it.
  await swipe(page, { x: 180, y: 400 }, { x: 180, y: 200 })
  await expect.poll(() => findCoveredContent(page, 'all'), `content of ${page.url()} after a swipe`).toEqual([])
}

/**
 * Returns the names of the texts and controls that the mini player covers. With the scope `fixed`, only those that don't
 * scroll count.
 */
const findCoveredContent = (page: Page, scope: 'fixed' | 'all') =>
  getTopPage(page).evaluate((topPage, contentScope) => {
    const miniPlayer = topPage.querySelector('.mini')
    if (!miniPlayer) throw new Error('This page has no mini player.')
    if (miniPlayer.classList.contains('collapsed')) return []

    const hasText = (element: Element) =>
      [...element.childNodes].some((node) => node instanceof Text && node.data.trim() !== '')
    /** Whether the element doesn't scroll with the page, because it or one of its parents is fixed or in a popup. */
    const staysInPlace = (element: Element | null): boolean => {
      if (element === null) return false
      const isPopupLayer = element.id.startsWith('layer-') // `PageFrame.vue` renders popups in this element.
      return isPopupLayer || getComputedStyle(element).position === 'fixed' || staysInPlace(element.parentElement)
    }
    const isRelevant = (element: Element) => {
      const isInPage = topPage.contains(element) && !miniPlayer.contains(element)
      const isTextOrControl = element.matches('a, button, input, select, textarea') || hasText(element)
      return isInPage && isTextOrControl && (contentScope === 'all' || staysInPlace(element))
    }

    // Looks at points that are so close to each other that at least one of them is on each line of text.
    const STEP_X = 16
    const STEP_Y = 12
    const player = miniPlayer.querySelector('.box')!.getBoundingClientRect()
    const coveredElements = new Set<Element>()
    for (let x = player.left + STEP_X / 2; x < player.right; x += STEP_X) {
      for (let y = player.top + 2; y < player.bottom; y += STEP_Y) {
        for (const element of document.elementsFromPoint(x, y)) coveredElements.add(element)
      }
    }
    return [...coveredElements].filter(isRelevant).map((element) => element.ariaLabel ?? element.textContent.trim())
  }, scope)
