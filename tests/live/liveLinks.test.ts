/*
 * Runs a table of links against one configured domain, to pin down which of them count as a live
 * room.
 */
import { expect, test } from 'vitest'
import { isConfiguredLiveWebviewUrl } from '@/services/live/sites'

/** The setting may contain spaces and a slash at the end. */
const LIVE_DOMAIN = ' https://live.example/ '

test.each([
  { link: 'https://LIVE.example/#/pages/live/entry', isLiveRoom: true },
  { link: 'https://live.example/room?a=1#/pages/live/detail/index?liveId=1', isLiveRoom: true },
  { link: 'https://live.example/#/pages/live/details', isLiveRoom: false },
  { link: 'https://live.example/pages/live/detail', isLiveRoom: false },
  { link: 'http://live.example/#/pages/live/detail', isLiveRoom: false },
  { link: 'https://live.example@evil.example/#/pages/live/detail', isLiveRoom: false },
  { link: 'https://live.example.evil.example/#/pages/live/detail', isLiveRoom: false },
])('$link leads to a live room: $isLiveRoom', ({ link, isLiveRoom }) => {
  expect(isConfiguredLiveWebviewUrl(link, LIVE_DOMAIN)).toBe(isLiveRoom)
})
