/** Values that one page stores on the phone for another. */

import type { ShortVideoItem } from '@/apis/records/videos'
import { defineStoredValue } from '@/platform/storedValue'

/** The videos that the grid of favorites has loaded. It stores them for the pager that a tap opens. */
export const gridFavorites = defineStoredValue<ShortVideoItem[]>('collectVideoList')

/** The title of the page on which the user writes a message. The page with all messages stores it. */
export const messageTitle = defineStoredValue<string>('messageTitle')

/** The home page of the lantern quiz stores it for the other pages of the quiz. */
export const lanternQuizTitle = defineStoredValue<string>('lanternFestival')

/** 1 if the user has shared the lantern quiz, which gives them another attempt. The share sheet stores it. */
export const lanternQuizSharedFlag = defineStoredValue<0 | 1>('shareLanternFestival')
