/** Shows real pages of the app. The test chooses the responses of the server (`fakeServer.ts`). */

import { beforeEach } from 'vitest'
import type { Component } from 'vue'
import { relaunch } from '@/navigation'
import { storage } from '@/platform/storage'
import { mountApp } from '../support/mountApp'
import { startFakeServer } from './fakeServer'
import { resetApp } from './resetApp'
import { letAppReact } from './waits'

export const HOME_PAGE = 'pages/index/Index'

/**
 * Mounts the app with these pages. All other pages are empty. Each test starts on the home page, with empty storage and
 * a fake clock. Call this once per file.
 */
export function setUpApp(pages: Record<string, Component> = {}) {
  mountApp(pages)
  beforeEach(async () => {
    resetApp()
    startFakeServer()
    await relaunch(HOME_PAGE)
  })
}

export function storeAll(records: Record<string, unknown>) {
  for (const [key, value] of Object.entries(records)) storage.set(key, value)
}

/** Returns the page that the user sees. Covered pages stay in the document, with the class "off". */
const getTopPage = () => document.querySelector('.frame:not(.off)')!

/** Returns the title of the result on the page, such as "支付成功". */
export const getResultTitle = () => getTopPage().querySelector('main h2')?.textContent

/** Returns the texts of the buttons below the result. */
export const getButtonTexts = () =>
  [...getTopPage().querySelectorAll('main footer button')].map((button) => button.textContent)

/** Taps a button on the top page or in a dialog. Nothing happens if it is disabled. */
export async function tapButton(text: string) {
  const visibleButtons = [...document.querySelectorAll('button')].filter((button) => !button.closest('.frame.off'))
  const buttons = visibleButtons.filter((button) => button.textContent === text)
  if (buttons.length === 0) throw new Error(`There is no button "${text}".`)
  buttons.find((button) => !button.disabled)?.click()
  await letAppReact()
}
