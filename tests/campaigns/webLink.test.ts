import { expect, test } from 'vitest'
import { getWebQuery, parseWebLink } from '@/pages/grow/webView/webLink'

/**
 * Links to web pages. `isAudio` is "false" for links to the main site, and all other links lead to the site for
 * campaigns.
 */

const EXCHANGED_TOKEN = 'exchanged'
const LOGIN_TOKEN = 'login'

test.each([
  {
    title: 'a campaign',
    query: { linkUrl: '/pages/a/B', isAudio: 'true' },
    link: { path: '/pages/a/B', isOnMainSite: false },
    webQuery: { activityId: '7', token: EXCHANGED_TOKEN },
  },
  {
    title: 'a campaign on the main site',
    query: { linkUrl: '/pages/a/B', isAudio: 'false' },
    link: { path: '/pages/home/a/B', isOnMainSite: true },
    webQuery: { activityId: '7', token: EXCHANGED_TOKEN },
  },
  {
    title: 'a live lesson',
    query: { linkUrl: '/pages/home/live/Live', isAudio: '' },
    link: { path: '/pages/home/live/Live', isOnMainSite: true },
    webQuery: { id: '7', token: EXCHANGED_TOKEN },
  },
  {
    title: 'the lottery, which gets the login token',
    query: { linkUrl: '/pages/newDayActivity/NewDayActivity', isAudio: 'false' },
    link: { path: '/pages/home/newDayActivity/NewDayActivity', isOnMainSite: false },
    webQuery: { activityId: '7', token: LOGIN_TOKEN },
  },
])('a link to $title', ({ query, link: expectedLink, webQuery }) => {
  const link = parseWebLink({ id: '7', type: '2', ...query })
  expect(link).toMatchObject(expectedLink)
  expect(link.sharePath.endsWith(`&linkUrl=${query.linkUrl}`)).toBe(true)
  expect(getWebQuery(link, EXCHANGED_TOKEN, LOGIN_TOKEN)).toEqual({ ...webQuery, isApp: 1 })
})
