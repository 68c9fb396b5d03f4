/*
 * Tests sharing from the tap on a tile to what arrives at the phone and the server. A fake phone
 * bridge and a fake `fetch` record their calls in one list, so that the tests can check the order
 * across both. Each test first adjusts the installed apps or the share settings, then mounts a
 * page with `pageWith` and acts on the `share` object it returns. The link and its summary are
 * also tested directly, without a page.
 */
import { createApp, defineComponent, h } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { config } from '@/config'
import { createPage, providePage, emitPageEvent } from '@/navigation/page'
import type { PhoneBridge } from '@/platform/bridge'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { buildShareUrl, useShare, type Share, type ShareOptions, type ShareSubject } from '@/services/share'
import { toLinkCard } from '@/services/share/message'
import { session, updateUser } from '@/store/session'

/** What reached the phone and the server, in order. */
let said: Array<[name: string, fields: unknown]>
let apps: string[]
/**
 * An `Error` here makes the request for the settings fail.
 */
let settings: object | Error
const names = () => said.map(([name]) => name)
/**
 * This finds the first call with the name, so a test that repeats an action has to empty `said` in
 * between.
 */
const sent = (name: string) => said.find(([one]) => one === name)?.[1] as Record<string, unknown> | undefined

beforeEach(() => {
  said = []
  apps = ['weixin']
  // The sharer 7 differs from the current user 3 below, so a link reveals which id it was built
  // with.
  settings = { shareTitle: '一周要闻', shareContent: '都在这里', shareLogo: '/static/a.png', userId: 7 }
  window.velmoraBridge = {
    os: 'android',
    // Subscribing returns a function that unsubscribes, which has nothing to do here.
    on: () => () => {},
    call: async (name: string, fields: unknown) => {
      // The question about installed apps returns before the recording, so it doesn't appear in
      // `said`.
      if (name === 'shareProviders') return apps
      said.push([name, fields])
    },
  } as unknown as PhoneBridge
  vi.stubGlobal(
    'fetch',
    vi.fn(async (url: string, { body }: { body: string }) => {
      // The last part of the address serves as the endpoint's name, whatever path or version
      // precedes it.
      const name = url.split('/').pop()!
      // The signature and the source type are left out, so that tests can list just the fields of
      // interest. All values are strings, because they were sent as form data: an id 8 arrives as
      // '8'.
      const { sign: _, sourceType: __, ...fields } = Object.fromEntries(new URLSearchParams(body))
      // Loading the settings isn't recorded either. Throwing inside the async function rejects the
      // request, as a lost connection would.
      if (name !== 'getShareSetting') said.push([name, fields])
      else if (settings instanceof Error) throw settings
      return new Response(JSON.stringify({ code: 0, msg: '', data: name === 'getShareSetting' ? settings : null }))
    }),
  )
  updateUser({ userId: 3 })
  localStorage.clear()
  feedback.toast = undefined
})
afterEach(() => {
  delete window.velmoraBridge
})

/** A page that shares, after it has been shown. */
async function pageWith(subject: ShareSubject, options?: ShareOptions, path = 'pages/any/Any') {
  const page = createPage({ path, query: {} }, {})
  // The `!` is justified because `mount` runs the setup of `Inside` synchronously, before `share`
  // is returned.
  let share!: Share
  const Inside = defineComponent(() => {
    share = useShare(subject, options)
    return () => h('i')
  })
  // Two components are needed, because in Vue a provided value reaches descendants, but not the
  // component that provides it.
  createApp(
    defineComponent(() => {
      providePage(page)
      return () => h(Inside)
    }),
  ).mount(document.createElement('div'))
  // Without this event, the page would count as mounted but not yet shown. Awaiting it lets the
  // handlers finish before a test taps anything.
  await emitPageEvent(page, 'show', undefined)
  return { page, share }
}

test.each([
  ['/pages/a/A?id=1', `${config.url}/pages/a/A?id=1&promoteId=7&isShare=1`],
  ['/pages/a/A', `${config.url}/pages/a/A?promoteId=7&isShare=1`],
  ['https://shop.example/x?y=1', 'https://shop.example/x?y=1'],
  ['/pages/a/A?from=https://b.example', `${config.url}/pages/a/A?from=https://b.example&promoteId=7&isShare=1`],
])('%s is shared as %s', (path, href) => expect(buildShareUrl(path, 7)).toBe(href))

// `toMatchObject` compares just the part of the card that a row names. The user id 0 in the
// settings means that they name no sharer.
test.each([
  ['fifty letters stay', { content: '字'.repeat(50) }, { summary: '字'.repeat(50) }],
  ['the 51st goes', { content: '字'.repeat(51) }, { summary: '字'.repeat(50) }],
  ['an emoji is not cut in half', { content: `${'字'.repeat(49)}😀` }, { summary: '字'.repeat(49) }],
  ['an interactive lesson names its caller', { interactId: 5 }, { href: buildShareUrl('/a', 9) }],
  ['else the member is the sharer', {}, { href: buildShareUrl('/a', 3) }],
])('%s', (_, subject, card) =>
  expect(toLinkCard({ path: '/a', ...subject }, { userId: 0, callerId: 9 }, 3)).toMatchObject(card),
)

test('each tile does its own thing, wherever it stands in the row', async () => {
  const makePicture = vi.fn()
  const { share } = await pageWith(
    { path: '/a', onlyTiles: ['moments', 'wecom'], extraTile: 'picture' },
    { type: 29, makePicture },
  )
  share.open()
  // The extra tile isn't part of `tiles`, although it can be chosen below.
  expect(share.tiles).toEqual(['moments', 'wecom'])
  await share.choose('wecom')
  // The share is reported first, and WeCom must be registered before it receives the link.
  expect(names()).toEqual(['addMemberShare', 'registerWecom', 'shareLinkToWecom'])
  expect(sent('shareLinkToWecom')).toEqual({
    title: '一周要闻',
    summary: '都在这里',
    href: buildShareUrl('/a', 7),
    imageUrl: `${config.picUrl}/static/a.png?imageView2/2/w/100/h/100`,
  })
  said = []
  await share.choose('moments')
  expect(sent('shareToWechat')).toMatchObject({ scene: 'WXSceneTimeline', type: 0 })
  said = []
  await share.choose('picture')
  // The picture tile calls the page's own `makePicture` and contacts neither the phone nor the
  // server.
  expect([names(), makePicture.mock.calls.length]).toEqual([[], 1])
})

test('a post is counted once, however fast the finger', async () => {
  // Sharing has to work without the settings, and the user must see no error about them.
  settings = new Error('offline')
  const { share } = await pageWith({ path: '/a' }, { pointsMember: { userId: 3 } })
  // The subject given to `open` takes the place of the page's own: the calls below carry the ids
  // of this post.
  share.open({ path: '/post', title: '帖子', postId: 8, interactId: 5, resource: { resourceId: 1, resourceType: 2 } })
  // Both taps begin before either has finished, so the second one must be ignored while the first
  // is under way.
  await Promise.all([share.choose('chat'), share.choose('chat')])
  // Comparing the whole list proves that nothing is sent twice. The `interactId` 5 arrives as
  // `learnId`, and the counts precede the handover to WeChat.
  expect(said).toEqual([
    ['addMemberShare', { resourceId: '1', resourceType: '2' }],
    ['savePointLog', { platformId: '0', userId: '3', pointType: '1', shareSources: '2' }],
    ['postShareCountAdd', { postId: '8' }],
    ['shareTimesCount', { learnId: '5' }],
    ['shareToWechat', expect.anything()],
  ])
  expect([share.shown, feedback.toast]).toEqual([false, undefined])
})

test('without WeChat the member hears so, and nothing is counted', async () => {
  apps = []
  const { share } = await pageWith({ path: '/a', training: { trainingId: 1 } })
  await share.choose('moments')
  // The empty list shows that the check for WeChat comes before any report, even with a training
  // whose shares are counted.
  expect([said, feedback.toast?.text]).toEqual([[], '请先安装微信'])
})

test('a picture goes to WeChat, and to WeCom only where the page wants it', async () => {
  const { share } = await pageWith({ path: '/report', picture: '/docs/a.png' })
  await share.choose('chat')
  await share.choose('wecom')
  // WeCom gets a link here despite the picture, because the subject doesn't set
  // `sendsPictureToWecom`.
  expect(names()).toEqual(['addMemberShare', 'shareToWechat', 'addMemberShare', 'registerWecom', 'shareLinkToWecom'])
  expect(sent('shareToWechat')).toEqual({ scene: 'WXSceneSession', type: 2, imageUrl: '/docs/a.png' })
  share.open({ path: '/report', picture: '/docs/a.png', sendsPictureToWecom: true })
  await share.choose('wecom')
  expect(sent('shareImageToWecom')).toEqual({ filename: '推荐学习', path: '/docs/a.png' })
})

test('campaigns and camps reward any tap on a tile', async () => {
  session.token = 't'
  storage.set('newDaysActivityId', 4)
  // The activity's type is stored as JSON text, and its `share` entry becomes the `taskType` of
  // the request below.
  storage.set('newDaysActivityType', JSON.stringify({ share: 4 }))
  const training = { trainingId: 1, stageId: 2 }
  const { share } = await pageWith(
    { path: '/a', training, extraTile: 'save' },
    {},
    'pages/home/newDayActivity/NewDayActivity',
  )
  await share.choose('save')
  // Saving isn't sharing, so neither `addMemberShare` nor a call to the phone appears, but both
  // rewards are still requested.
  expect(said).toEqual([
    ['fulfilTask', { activityId: '4', taskType: '4' }],
    ['addZarvicTrainingShareCount', { trainingId: '1', stageId: '2' }],
  ])
})

test('the title bar opens the sheet, sends at once, or says that sharing is forbidden', async () => {
  // Each press gets a page of its own, so a sheet opened by one press can't affect the result of
  // the next.
  const press = async (options?: ShareOptions, index = 0) => {
    const { page, share } = await pageWith({ path: '/a' }, options)
    await emitPageEvent(page, 'titleButton', index)
    return share.shown
  }
  // A press opens the sheet for button 0 with default options, but not for button 1, nor if the
  // page handles the button itself.
  expect([await press(), await press({}, 1), await press({ handlesTitleButton: true })]).toEqual([true, false, false])
  expect(await press({ directTile: 'chat' })).toBe(false)
  // `press` returns whether the sheet is shown and not the promise of the sending, so the test
  // polls until the call arrives.
  await vi.waitFor(() => expect(names()).toContain('shareToWechat'))
  // The message appears even for button 1, which does nothing on other pages. The toast is read
  // after the press, because array elements are evaluated in order.
  expect([await press({ isForbidden: true }, 1), feedback.toast?.text]).toEqual([false, '此页面禁止分享'])
})
