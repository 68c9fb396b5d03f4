/** Which addresses lead to the live web app, and which to other sites. */

import { expect, test } from 'vitest'
import { isLiveRoomUrl, leadsToSite } from '@/services/live/sites'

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
  expect(isLiveRoomUrl(link, LIVE_DOMAIN)).toBe(isLiveRoom)
})

test.each([
  // A path is relative to the site.
  { address: '/pages/live', site: 'https://room.example', isOnSite: true },
  { address: 'https://room.example/a', site: 'https://room.example/live-web', isOnSite: true },
  { address: '//evil.example', site: 'https://room.example', isOnSite: false },
  // The live service may assign an incomplete site. No address belongs to such a site.
  { address: '//evil.example', site: 'room.example', isOnSite: false },
  { address: '//evil.example', site: '', isOnSite: false },
])('$address leads to the site "$site": $isOnSite', ({ address, site, isOnSite }) => {
  expect(leadsToSite(address, site)).toBe(isOnSite)
})
