/**
 * Values that one page stores on the phone for another. "A → B" means that page A stores the value and page B reads it.
 */

import type { ShortVideoItem } from '@/apis/records/videos'
import { defineStoredValue } from '@/platform/storedValue'

/** The grid of favorite videos → the pager that a tap opens: the videos that are loaded already. */
export const favoriteVideos = defineStoredValue<ShortVideoItem[]>('collectVideoList')

/** A page with messages → the page on which the user writes one: its title. */
export const messageTitle = defineStoredValue<string>('messageTitle')

/** The home page of the lantern quiz → its other pages. */
export const lanternQuizTitle = defineStoredValue<string>('lanternFestival')

/** The share sheet → the lantern quiz: 1 if the user has shared it, which gives them another attempt. */
export const lanternQuizSharedFlag = defineStoredValue<0 | 1>('shareLanternFestival')
