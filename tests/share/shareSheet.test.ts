/** The sheet with which users share a page or something on it. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { ShareSettings } from '@/apis/records/share'
import { config } from '@/config'
import { usePage } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { feedback } from '@/platform/feedback'
import { setCurrentCampaign, storeTaskCodes } from '@/services/campaign'
import { buildShareUrl, useShare, type ShareOptions, type ShareSubject } from '@/services/share'
import { startSession } from '@/store/session'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'

/** A request to the phone or the server. */
type Call = [name: string, fields: unknown]

/** The requests of the current test, in their order. */
let calls: Call[]
const getCallNames = () => calls.map(([name]) => name)
/**
 * Gives the fields of the first request with this name, or `undefined` if there was none, so a
 * comparison with an object then fails.
 */
const getFields = (name: string) => calls.find(([callName]) => callName === name)?.[1]

/**
 * What the server answers to `getShareSetting`. User 7 is therefore the sharer in the expected
 * links, except where a test changes the user.
 */
const SETTINGS: ShareSettings = {
  shareTitle: '一周要闻',
  shareContent: '都在这里',
  shareLogo: '/static/a.png',
  userId: 7,
}
/**
 * The phone's answer to `shareProviders`. It is read at the time of the call, so a test can still
 * change it before it shares.
 */
let installedApps: string[]
let isSettingsRequestLost: boolean

// Assigned once, after the imported modules have been evaluated. Its functions read the variables
// of the current test on every call, so `beforeEach` has to reset only those variables.
window.velmoraBridge = {
  os: 'android',
  // Drops the listener and returns an empty function, so no event from the phone reaches the app
  // here.
  on: () => () => {},
  async call(name: string, fields: unknown) {
    // Has to return before the check below, whose pattern also matches `shareProviders`. Otherwise
    // this query would show up in `calls` and break the exact comparisons.
    if (name === 'shareProviders') return installedApps
    // The app also calls the phone for other purposes. Only the calls for sharing count here.
    if (/share|register/i.test(name)) calls.push([name, fields])
  },
} as never

/** The values of `type` in a request to share something by WeChat. */
const WECHAT_TYPE = { LINK: 0, PICTURE: 2 }

/** The fields that every request contains. */
const COMMON_FIELDS = ['sign', 'postTime', 'token', 'sourceType']

/**
 * Builds a new response for each request, because the body of a `Response` can be read only once.
 */
const createResponse = (data: unknown) => new Response(JSON.stringify({ code: 0, msg: '', data }))

/**
 * Replaces `fetch`. The last part of the address names the request. Requests for the share
 * settings are answered but not recorded, all others are recorded and get `null` as data.
 */
async function respond(url: string, { body }: { body: string }): Promise<Response> {
  const name = url.slice(url.lastIndexOf('/') + 1)
  if (name === 'getShareSetting') {
    if (isSettingsRequestLost) throw new Error('offline')
    return createResponse(SETTINGS)
  }
  // Drops the common fields, so that tests can compare the rest exactly. The values come out of
  // the form body as strings: `trainingId=1&stageId=2&token=x` becomes `{ trainingId: '1',
  // stageId: '2' }`, which is why the tests expect `'1'` and not `1`.
  const fields = [...new URLSearchParams(body)].filter(([field]) => !COMMON_FIELDS.includes(field))
  calls.push([name, Object.fromEntries(fields)])
  return createResponse(null)
}

beforeEach(() => {
  // Set again for each test, because one of them puts its own `fetch` in place of this one.
  vi.stubGlobal('fetch', respond)
  localStorage.clear()
  calls = []
  installedApps = ['weixin']
  isSettingsRequestLost = false
  feedback.toast = undefined
})

/**
 * Opens a page from which the user can share `subject`. `pagePath` is only needed if the app treats that page in a
 * special way.
 */
async function openPage(subject: ShareSubject, { pagePath, ...options }: ShareOptions & { pagePath?: string } = {}) {
  // Both functions are called inside the page that `runInPage` opens. The page is returned as
  // well, because `tapTitleButton` needs it as the target of its event.
  const result = await runInPage(() => ({ share: useShare(subject, options), page: usePage() }), { path: pagePath })
  calls = [] // Forget the requests that the page has sent while it opened.
  return result
}

describe('the tiles', () => {
  test('the tile "wecom" sends a link with the texts of the share settings', async () => {
    const { share } = await openPage({ path: '/a' })
    await share.choose('wecom')
    // Compares the whole list, so the order counts too: the share is recorded first, and WeCom is
    // registered before it gets the link.
    expect(getCallNames()).toEqual(['addMemberShare', 'registerWecom', 'shareLinkToWecom'])
    // The relative path of the logo has to arrive as a full address, with a suffix that asks for a
    // width and height of 100.
    expect(getFields('shareLinkToWecom')).toEqual({
      title: SETTINGS.shareTitle,
      summary: SETTINGS.shareContent,
      href: buildShareUrl('/a', SETTINGS.userId!),
      imageUrl: `${config.picUrl}/static/a.png?imageView2/2/w/100/h/100`,
    })
  })

  test('the tile "moments" sends a link to WeChat’s moments', async () => {
    const { share } = await openPage({ path: '/a' })
    await share.choose('moments')
    expect(getFields('shareToWechat')).toMatchObject({ scene: 'WXSceneTimeline', type: WECHAT_TYPE.LINK })
  })

  test('the tile "makePicture" only lets the page make a picture', async () => {
    const makePicture = vi.fn()
    const { share } = await openPage({ path: '/a', extraTile: 'makePicture' }, { onMakePicture: makePicture })
    await share.choose('makePicture')
    expect(makePicture).toHaveBeenCalledOnce()
    // An empty list means that neither the phone was asked to share nor the server to count a
    // share.
    expect(calls).toEqual([])
  })
})

test('a page can limit the tiles', async () => {
  // `extraTile` is given as well, but must not appear in the result: `onlyTiles` has priority over
  // it.
  const { share } = await openPage({ path: '/a', extraTile: 'makePicture', onlyTiles: ['moments', 'wecom'] })
  share.open()
  expect(share.tiles).toEqual(['moments', 'wecom'])
})

test('a double tap on a tile shares and counts only once', async () => {
  const { share } = await openPage({ path: '/a' }, { pointsMember: { userId: 3 } })
  // The subject passed to `open` takes the place of the page's own, which has no ids. Its post 8,
  // lesson 5 and resource 1 of type 2 return in the requests below.
  share.open({ path: '/post', title: '帖子', postId: 8, interactId: 5, resource: { resourceId: 1, resourceType: 2 } })
  // The second call starts as soon as the first one reaches its first `await`. A guard that is set
  // only after a request has been answered would come too late, and the requests would appear
  // twice in `calls`.
  await Promise.all([share.choose('chat'), share.choose('chat')])
  expect(calls).toEqual([
    ['addMemberShare', { resourceId: '1', resourceType: '2' }],
    // Gives points to the member.
    ['savePointLog', { platformId: '0', userId: '3', pointType: '1', shareSources: '2' }],
    // These two count the shares of the post and of the chat lesson.
    ['postShareCountAdd', { postId: '8' }],
    ['shareTimesCount', { learnId: '5' }],
    ['shareToWechat', expect.anything()],
  ])
  expect(share.shown).toBe(false)
  expect(feedback.toast).toBeUndefined()
})

test('if the share settings could not be loaded, the user can share anyway, and sees no error', async () => {
  // Makes `respond` throw, so `fetch` rejects as it does without a network. The other requests are
  // still answered.
  isSettingsRequestLost = true
  const { share } = await openPage({ path: '/a' })
  await share.choose('chat')
  expect(getCallNames()).toContain('shareToWechat')
  expect(feedback.toast).toBeUndefined()
})

test('share settings that arrive after a change of user don’t make the previous user the sharer', async () => {
  const SHARE_TYPE = 77
  const CURRENT_USER = 9
  // `settingsRequest` tells the test that the request is on its way, and `settingsResponse` holds
  // back the answer. Together they force the order that matters: request, change of user, answer
  // with the previous user 7.
  const settingsRequest = createDeferred()
  const settingsResponse = createDeferred()
  vi.stubGlobal('fetch', async (url: string, options: { body: string }) => {
    // Only the request with this page's unusual type is held back. Others pass straight on to
    // `respond`.
    const isForThisPage = options.body.includes(`type=${SHARE_TYPE}`)
    if (isForThisPage) {
      settingsRequest.resolve()
      await settingsResponse.promise
    }
    return respond(url, options)
  })
  const { share } = await openPage({ path: '/a', title: '帖子' }, { type: SHARE_TYPE })
  // Without this wait, the session could change before the request is sent, and the test would no
  // longer cover a late answer.
  await settingsRequest.promise

  startSession({ token: 'new', userinfo: { userId: CURRENT_USER } })
  settingsResponse.resolve()
  await new Promise((resolve) => setTimeout(resolve, 50)) // Until the app has processed the response.
  await share.choose('chat')
  // The late answer still names user 7, but the link has to name user 9.
  expect(getFields('shareToWechat')).toMatchObject({ href: buildShareUrl('/a', CURRENT_USER) })
})

test('if WeChat isn’t installed, the user sees a message and nothing is counted', async () => {
  installedApps = []
  // The subject has a training so that there is something to count. The empty `calls` below shows
  // that this count is left out, too.
  const { share } = await openPage({ path: '/a', training: { trainingId: 1 } })
  await share.choose('moments')
  expect(feedback.toast?.text).toBe('请先安装微信')
  expect(calls).toEqual([])
})

describe('if the subject has a picture', () => {
  const REPORT: ShareSubject = { path: '/report', picture: '/docs/a.png' }

  test('WeChat gets the picture', async () => {
    const { share } = await openPage(REPORT)
    await share.choose('chat')
    // The picture’s path is passed on unchanged, unlike that of the logo in the settings. The
    // exact comparison also rules out a link or a title beside it.
    expect(getFields('shareToWechat')).toEqual({
      scene: 'WXSceneSession',
      type: WECHAT_TYPE.PICTURE,
      imageUrl: REPORT.picture,
    })
  })

  test('WeCom gets the link', async () => {
    const { share } = await openPage(REPORT)
    await share.choose('wecom')
    expect(getCallNames()).toEqual(['addMemberShare', 'registerWecom', 'shareLinkToWecom'])
  })

  test('WeCom gets the picture if the page wants that', async () => {
    const { share } = await openPage({ ...REPORT, sendsPictureToWecom: true })
    await share.choose('wecom')
    // `REPORT` has no title, yet the file is expected to get a name.
    expect(getFields('shareImageToWecom')).toEqual({ filename: '推荐学习', path: REPORT.picture })
  })
})

test('on the page of a campaign, any tile counts for the campaign and for the training camp', async () => {
  const CAMPAIGN = '9'
  const SHARE_TASK = '4' // The code that `storeTaskCodes` stores for sharing.
  // The campaign's id has to return as `activityId` in the `fulfilTask` request, and the stored
  // code as its `taskType`.
  setCurrentCampaign(CAMPAIGN)
  storeTaskCodes()
  const { share } = await openPage(
    { path: '/a', training: { trainingId: 1, stageId: 2 }, extraTile: 'savePicture' },
    { pagePath: 'pages/home/newDayActivity/NewDayActivity' },
  )
  await share.choose('savePicture')
  // Saving a picture sends nothing to an app on the phone, but still counts as a share in both
  // places.
  expect(calls).toEqual([
    ['fulfilTask', { activityId: CAMPAIGN, taskType: SHARE_TASK }],
    ['addZarvicTrainingShareCount', { trainingId: '1', stageId: '2' }],
  ])
})

describe('the share button in the title bar', () => {
  const SHARE_BUTTON = 0
  const OTHER_BUTTON = 1

  // Opens a page with these options and sends it the event of a tapped title button. `index` is
  // the button's position, counted from 0.
  async function tapTitleButton(options: ShareOptions, index = SHARE_BUTTON) {
    const { page, share } = await openPage({ path: '/a' }, options)
    await emitPageEvent(page, 'titleButton', index)
    return share
  }

  test('the share button opens the sheet', async () => {
    const share = await tapTitleButton({})
    expect(share.shown).toBe(true)
  })

  test('the share button shares immediately if the page has a direct tile', async () => {
    const share = await tapTitleButton({ directTile: 'chat' })
    expect(share.shown).toBe(false)
    // Polls, because the event can be handled before the request to the phone has been sent.
    await vi.waitFor(() => expect(getCallNames()).toContain('shareToWechat'))
  })

  test('the share button does nothing if the page handles it itself', async () => {
    const share = await tapTitleButton({ ignoresTitleButton: true })
    expect(share.shown).toBe(false)
  })

  test('the share button only shows a message if the page can’t be shared', async () => {
    const share = await tapTitleButton({ isForbidden: true })
    expect(share.shown).toBe(false)
    expect(feedback.toast?.text).toBe('此页面禁止分享')
  })

  test('another button in the title bar does not open the sheet', async () => {
    const share = await tapTitleButton({}, OTHER_BUTTON)
    expect(share.shown).toBe(false)
  })
})
