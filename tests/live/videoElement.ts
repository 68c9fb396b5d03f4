/** The `<video>` of a broadcast or a replay in browser tests. */

import type { Page } from '@playwright/test'
import { getTopPage } from '../support/pageActions.ts'

export const getVideo = (page: Page) => getTopPage(page).locator('video')

/** Returns a property of the video on the top page, such as `currentTime`. */
export const readVideoProperty = <K extends keyof HTMLVideoElement>(page: Page, property: K) =>
  getVideo(page).evaluate((video: HTMLVideoElement, key) => video[key as K], property)
