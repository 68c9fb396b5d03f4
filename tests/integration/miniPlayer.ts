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
  // The player collapses when the user scrolls down, which frees what is below it.
  await swipe(page, { x: 180, y: 400 }, { x: 180, y: 200 })
  await expect.poll(() => findCoveredContent(page, 'all'), `content of ${page.url()} after a swipe`).toEqual([])
}

/**
 * Returns the names of the texts and controls below the mini player. `fixed` limits them to those that don't scroll.
 */
const findCoveredContent = (page: Page, scope: 'fixed' | 'all') =>
  getTopPage(page).evaluate((topPage, contentScope) => {
    const miniPlayer = topPage.querySelector('.mini')
    if (!miniPlayer) throw new Error('This page has no mini player.')
    if (miniPlayer.classList.contains('collapsed')) return []
    const player = miniPlayer.querySelector('.box')!.getBoundingClientRect()

    // Looks at points that are so close to each other that at least one of them is on each line of text.
    const covered = new Set<Element>()
    for (let x = player.left + 8; x < player.right; x += 16) {
      for (let y = player.top + 2; y < player.bottom; y += 12) {
        for (const element of document.elementsFromPoint(x, y)) covered.add(element)
      }
    }

    const hasText = (element: Element) =>
      [...element.childNodes].some((node) => node instanceof Text && node.data.trim() !== '')
    const isFixed = (element: Element | null): boolean => {
      if (element === null) return false
      const isInPopup = element.id.startsWith('layer-') // Popups are rendered in this element, outside the scroll area.
      return isInPopup || getComputedStyle(element).position === 'fixed' || isFixed(element.parentElement)
    }
    return [...covered]
      .filter((element) => topPage.contains(element) && !element.closest('.mini'))
      .filter((element) => element.matches('button, input') || hasText(element))
      .filter((element) => contentScope === 'all' || isFixed(element))
      .map((element) => element.ariaLabel ?? element.textContent.trim())
  }, scope)
