/*
 * Checks how lists, search, gift packages and the claim page behave when answers come late, fail
 * or refuse. The first two tests pass in their own `load` and resolve its promises by hand, which
 * lets them choose the order of the answers. The others describe the endpoints in `server`, from
 * which a stubbed `fetch` replies, while `asked` records the requests. Timers are faked, so toasts
 * and delayed page changes move on with `advanceTime`, which has to run before a result is read
 * that depends on them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { SectionPage } from '@/apis/records/catalogue'
import { FAMILY_CLASS } from '@/features/catalogue/packages/giftPackages'
import { useGiftPackage } from '@/features/catalogue/packages/useGiftPackage'
import { useCourseList } from '@/features/catalogue/useCourseList'
import { useSectionList } from '@/features/catalogue/useSectionList'
import { topPage } from '@/navigation'
import { useClaim } from '@/pages/home/receive/useClaim'
import { useSearch } from '@/pages/home/search/useSearch'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { phonePrompt } from '@/store/gate'
import { player, playRecording } from '@/store/player'
import { session } from '@/store/session'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

/** By the path's last word. What isn't named there gets no answer. */
let server: Record<string, { data?: unknown; code?: number; msg?: string } | undefined>
/**
 * The names of the requested endpoints in the order of the calls, including those that get no
 * answer.
 */
let asked: string[]

beforeEach(() => {
  localStorage.clear()
  asked = []
  phonePrompt.isShown = false
  feedback.toast = undefined
  // Just these two timer functions are faked. Promises still settle by themselves, which the
  // stubbed `fetch` needs.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.stubGlobal('fetch', async (url: string) => {
    const name = url.split('/').at(-1)!
    asked.push(name)
    // A real `fetch` also rejects with a TypeError when the network fails, so the app takes its
    // path for network errors. The name has been recorded by then.
    if (!server[name]) throw new TypeError('no network')
    // The entry is spread after `code: 0` and can override it: `{}` is a success without data,
    // while `{ code: 1, msg: '已抢光' }` is a refusal. Both arrive with HTTP status 200.
    return { status: 200, text: async () => JSON.stringify({ code: 0, ...server[name] }) }
  })
})
afterEach(() => {
  vi.useRealTimers()
})

test('later pages keep the word of the first, and an overtaken answer changes nothing', async () => {
  // The requests in the order in which the list sends them: 0 is the initial load, 1 the search
  // for "睡" and 2 the next page.
  const calls: Array<{ word: string; answer(page: SectionPage & { ids: number[] }): void }> = []
  const section = await runInPage(() =>
    useSectionList({
      allCategoriesId: '0',
      pageSize: 1,
      load: ({ searchText: word }) =>
        new Promise<SectionPage & { ids: number[] }>((answer) => calls.push({ word, answer })),
      getRows: ({ ids }) => ids,
      key: (id) => id,
    }),
  )
  section.searchText.value = '睡'
  section.search()
  // The newer request is answered first. When the answer to request 0 arrives afterwards, its row,
  // its total of 99 and its category must all be dropped.
  calls[1].answer({ ids: [2], total: 2, categoryPojoList: [{ code: 1, value: '睡眠' }] })
  await advanceTime()
  calls[0].answer({ ids: [1], total: 99, categoryPojoList: [{ code: 9, value: '旧的' }] })
  await advanceTime()
  // The text changes without a call of `search`, as when the user is still typing. Request 2 must
  // therefore still carry "睡", or rows of two searches would be mixed in one list.
  section.searchText.value = '睡觉'
  void section.list.loadMore()
  calls[2].answer({ ids: [3], total: 2 })
  await advanceTime()
  expect(calls.map(({ word }) => word)).toEqual(['', '睡', '睡'])
  expect([section.list.rows.value, section.total.value]).toEqual([[2, 3], 2])
  // The list puts "全部" behind the categories of the answer. Page 2 brought no categories, and
  // those of the first page remain.
  expect(section.categories.value.map(({ value }) => value)).toEqual(['睡眠', '全部'])
})

test('a column’s head is not taken from an overtaken answer', async () => {
  const answers: Array<(answer: { name: string; courseList: [] }) => void> = []
  const kept: string[] = []
  const courses = await runInPage(() =>
    useCourseList({
      load: () => new Promise<{ name: string; courseList: [] }>((answer) => answers.push(answer)),
      onResponse: ({ name }) => kept.push(name),
    }),
  )
  // Turning the list round sends a second request while the first is open. Answer 1 then belongs
  // to the new order and answer 0 to the old one.
  courses.reverse()
  answers[1]({ name: '新的', courseList: [] })
  answers[0]({ name: '旧的', courseList: [] })
  await advanceTime()
  expect(kept).toEqual(['新的'])
})

test('a failed search keeps the rows under their own word, and an empty category keeps the panel', async () => {
  server = { searchForMain: { data: { searchResultList: [{ id: 1 }], categoryPojoList: [{ code: 1 }] } } }
  const search = await runInPage(useSearch)
  search.search('早餐')
  await advanceTime()
  // The whole object is replaced, so `searchForMain` no longer has an answer and the search for
  // "晚餐" fails as if offline. The query stored with the data must stay "早餐", because the rows on
  // the screen still belong to it.
  server = { getSearchCourseList: { data: { searchResultList: [] } } }
  search.search('晚餐')
  await advanceTime()
  expect([search.request.data.value?.query, feedback.toast?.text]).toEqual(['早餐', '网络异常，请稍后再试!'])
  search.clear()
  // A category is looked up with `getSearchCourseList`, which replies with an empty list here. The
  // name goes into the search box, but the results stay hidden and a toast says that there is
  // nothing.
  await search.searchCategory({ code: 1, value: '睡眠' })
  expect([search.text.value, search.showsResults.value, feedback.toast?.text]).toEqual(['睡眠', false, '暂无内容'])
})

// The columns are the name of the case, the answers besides `isReceive`, the expected toast and
// the expected `isBindTel`. In the third case `settings` gets no answer: a failed request must not
// count as a missing phone, so 1 is expected and no prompt.
test.each([
  ['no phone', { settings: { data: { telephone: '' } } }, undefined, 0],
  ['a refusal for want of a phone', { settings: { code: 1, msg: '请先绑定' } }, '请先绑定', 0],
  ['no answer about the phone', {}, '网络异常，请稍后再试!', 1],
  [
    'a refused claim',
    { settings: { data: { telephone: '1' } }, collectGiftPackage: { code: 1, msg: '活动已结束' } },
    '活动已结束',
    1,
  ],
])('with %s the package stays unclaimed, and says why', async (_, answers, words, isBindTel) => {
  server = { isReceive: { data: false }, ...answers }
  const gift = await runInPage(() => useGiftPackage(FAMILY_CLASS))
  await advanceTime()
  await gift.claim()
  expect([gift.request.data.value?.isClaimed, gift.isJustClaimed.value, feedback.toast?.text]).toEqual([
    false,
    false,
    words,
  ])
  // The prompt to bind a phone goes with `isBindTel`: 0 expects it to be shown, 1 expects it to
  // stay hidden.
  expect([session.isBindTel, phonePrompt.isShown]).toEqual([isBindTel, !isBindTel])
})

test('without a network a package is not taken for unclaimed', async () => {
  server = {}
  const { request } = await runInPage(() => useGiftPackage(FAMILY_CLASS))
  await advanceTime()
  // `undefined` means that the state isn't known. With `false` the page would treat the package as
  // unclaimed, although the server has said nothing.
  expect([request.data.value, request.errorMessage.value]).toEqual([undefined, '网络异常，请稍后再试!'])
})

const RECEIVE = 'pages/home/receive/Receive'
const claiming = (query = {}) => runInPage(useClaim, { path: RECEIVE, query: { courseId: 7, ...query } })

// `claim` isn't called in these cases. Opening the link is enough for the page to leave within
// 1600 ms, and the missing `subTypeOfResource` shows that the course wasn't marked as a gift.
test.each([
  ['free', { courseBeFree: true }, 'pages/home/courseDetail/CourseDetail'],
  ['off the shelf', { courseShelves: 0 }, 'pages/index/Index'],
])('a course that is %s is not claimed', async (_, more, path) => {
  server = { getGivingCourseDetail: { data: { courseId: 7, ...more } } }
  await claiming()
  await advanceTime(1600)
  expect([topPage.value!.path, storage.get('subTypeOfResource')]).toEqual([path, undefined])
})

test('a refused claim goes out once and shows the places anew; an expired one leaves without a mark', async () => {
  server = { getTeamGivingCourseDetail: { data: { courseId: 7 } }, teamGivingLesson: { code: 1, msg: '已抢光' } }
  const { claim } = await claiming({ isTeam: 'team', orderId: 3 })
  await advanceTime()
  // Neither call is awaited, so the second one starts while the first is still under way. The
  // single `teamGivingLesson` in `asked` shows that it sent nothing.
  void claim()
  void claim()
  await advanceTime(1000)
  // After the refusal the page asks for the course and the gift again. `getTeamCourseDetail` has
  // no entry in `server`, but it is recorded before the stub fails.
  const looks = ['getTeamCourseDetail', 'getTeamGivingCourseDetail']
  expect(asked).toEqual(['getTeamGivingCourseDetail', 'teamGivingLesson', ...looks])

  // An expired link is a successful answer with a flag, not an error code. `claim` has to look at
  // `isOverdue` before it marks the course as a gift.
  server.teamGivingLesson = { data: { isOverdue: true } }
  await claim()
  expect(feedback.toast?.text).toBe('领取链接已过期')
  await advanceTime(1500)
  expect([topPage.value!.path, storage.get('subTypeOfResource')]).toEqual(['pages/index/Index', undefined])
})

test('who claims a course no longer hears its sample', async () => {
  server = { getGivingCourseDetail: { data: { courseId: 7 } }, givingLesson: {} }
  const { claim } = await claiming()
  await advanceTime()
  // The sample has the id of the course to be claimed. The check after it makes sure that
  // something is playing, as the last one would otherwise pass without a claim.
  playRecording({ type: 1, id: 7, src: '/media/samples/7.mp3', title: '试听' })
  expect(player.item).toBeDefined()
  await claim()
  expect(player.item).toBeUndefined()
})
