/**
 * Links to web pages. With `isAudio: 'false'`, the link lacks the folder `home`, and leads to the main site. Live
 * lessons are always on the main site, and the lottery and the lantern quiz always on the site for campaigns.
 */

import { expect, test } from 'vitest'
import { getWebQuery, parseWebLink } from '@/pages/grow/webView/webLink'

const EXCHANGED_TOKEN = 'exchanged'
const LOGIN_TOKEN = 'login'

test.each([
  {
    title: 'a campaign',
    query: { linkUrl: '/pages/a/B', isAudio: 'true' },
    expectedLink: { path: '/pages/a/B', isOnMainSite: false },
    expectedWebQuery: { activityId: '7', token: EXCHANGED_TOKEN },
  },
  {
    title: 'a campaign on the main site',
    query: { linkUrl: '/pages/a/B', isAudio: 'false' },
    expectedLink: { path: '/pages/home/a/B', isOnMainSite: true },
    expectedWebQuery: { activityId: '7', token: EXCHANGED_TOKEN },
  },
  {
    title: 'a live lesson',
    query: { linkUrl: '/pages/home/live/Live', isAudio: '' },
    expectedLink: { path: '/pages/home/live/Live', isOnMainSite: true },
    expectedWebQuery: { id: '7', token: EXCHANGED_TOKEN },
  },
  {
    title: 'the lottery, which gets the login token',
    query: { linkUrl: '/pages/newDayActivity/NewDayActivity', isAudio: 'false' },
    expectedLink: { path: '/pages/home/newDayActivity/NewDayActivity', isOnMainSite: false },
    expectedWebQuery: { activityId: '7', token: LOGIN_TOKEN },
  },
  {
    title: 'the lantern quiz, which gets the login token',
    query: { linkUrl: '/pages/grow/lanternFestival/LanternFestival', isAudio: 'true' },
    expectedLink: { path: '/pages/grow/lanternFestival/LanternFestival', isOnMainSite: false },
    expectedWebQuery: { activityId: '7', token: LOGIN_TOKEN },
  },
])('a link to $title', ({ query, expectedLink, expectedWebQuery }) => {
  const link = parseWebLink({ id: '7', type: '2', ...query })
  expect(link).toMatchObject(expectedLink)
  expect(link.sharePath).toBe(`/pages/profile/activityShare/ActivityShare?activityId=7&type=2&linkUrl=${query.linkUrl}`)
  expect(getWebQuery(link, EXCHANGED_TOKEN, LOGIN_TOKEN)).toEqual({ ...expectedWebQuery, isApp: 1 })
})
