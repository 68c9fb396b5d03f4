/**
 * Tests the links to web pages. Despite its name, `isAudio` says where the page is: with `'false'`, the page is on the
 * main site, and the link lacks the folder `home`. There are exceptions: live lessons are always on the main site, and
 * the lottery and the lantern quiz are always on the site for campaigns.
 */

import { expect, test } from 'vitest'
import type { Query } from '@/navigation'
import { getWebQuery, parseWebLink } from '@/pages/grow/webView/webLink'

const ID = '7'
/** Most web pages get this token, for which the app exchanges the login token. */
const EXCHANGED_TOKEN = 'exchanged'
const LOGIN_TOKEN = 'login'

const LINKS: Array<{ title: string; query: Query; expectedLink: object; expectedWebQuery: object }> = [
  {
    title: 'a campaign',
    query: { linkUrl: '/pages/a/B', isAudio: 'true' },
    expectedLink: { path: '/pages/a/B', isOnMainSite: false },
    expectedWebQuery: { activityId: ID, token: EXCHANGED_TOKEN },
  },
  {
    title: 'a campaign on the main site',
    query: { linkUrl: '/pages/a/B', isAudio: 'false' },
    expectedLink: { path: '/pages/home/a/B', isOnMainSite: true },
    expectedWebQuery: { activityId: ID, token: EXCHANGED_TOKEN },
  },
  {
    title: 'a live lesson',
    query: { linkUrl: '/pages/home/live/Live' },
    expectedLink: { path: '/pages/home/live/Live', isOnMainSite: true },
    expectedWebQuery: { id: ID, token: EXCHANGED_TOKEN },
  },
  {
    title: 'the lottery, which gets the login token',
    query: { linkUrl: '/pages/newDayActivity/NewDayActivity', isAudio: 'false' },
    expectedLink: { path: '/pages/home/newDayActivity/NewDayActivity', isOnMainSite: false },
    expectedWebQuery: { activityId: ID, token: LOGIN_TOKEN },
  },
  {
    title: 'the lantern quiz, which gets the login token',
    query: { linkUrl: '/pages/grow/lanternFestival/LanternFestival', isAudio: 'true' },
    expectedLink: { path: '/pages/grow/lanternFestival/LanternFestival', isOnMainSite: false },
    expectedWebQuery: { activityId: ID, token: LOGIN_TOKEN },
  },
]

test.each(LINKS)('a link to $title opens the page with its query', ({ query, expectedLink, expectedWebQuery }) => {
  const link = parseWebLink({ id: ID, ...query })
  expect(link).toMatchObject(expectedLink)
  expect(getWebQuery(link, EXCHANGED_TOKEN, LOGIN_TOKEN)).toEqual({ ...expectedWebQuery, isApp: 1 })
})

test.each(LINKS)('the page for sharing gets the original link to $title', ({ query }) => {
  const { sharePath } = parseWebLink({ id: ID, type: '2', ...query })
  expect(sharePath).toBe(`/pages/profile/activityShare/ActivityShare?activityId=${ID}&type=2&linkUrl=${query.linkUrl}`)
})
