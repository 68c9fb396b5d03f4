/*
 * Calls the functions behind the self-check, its older version and the dashboard directly, mostly
 * with inputs at the limits of a rule. The tests go from the order of the steps, the drafts and
 * the query to the selected ids, the results and the comparisons. Many map a list of inputs
 * through one function, so a single assertion covers several cases. Drafts and stored categories
 * outlast a call, which is why local storage is emptied before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { findBmiBand, getBmiLabel } from '@/features/selfCheck/bodyMass'
import {
  getHistoryCheckData,
  hasDraft,
  removeCheckData,
  saveCheckData,
} from '@/features/selfCheck/questionnaire/drafts'
import { parseStepQuery, createFirstStepQuery } from '@/features/selfCheck/questionnaire/stepQuery'
import { getNextPath } from '@/features/selfCheck/questionnaire/stepPaths'
import { toMeasurementRows } from '@/features/selfCheck/legacy/measurements'
import { formatNameAndSex } from '@/features/selfCheck/person'
import { countSymptoms } from '@/features/selfCheck/records/countSymptoms'
import { getAskedCategories, getStoredSections, storeCategories } from '@/features/selfCheck/result/categories'
import { toDirections } from '@/features/selfCheck/result/directions'
import { normalizeSelection } from '@/features/selfCheck/tags'
import { toFacingBars } from '@/pages/grow/contrastDetail/facingBars'
import { toRequestFields } from '@/pages/grow/healthCheck/healthData'
import { toSectors, getTools, mergeDashboard } from '@/pages/growth/dashboard'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { startSession } from '@/store/session'

/**
 * The page that follows when there is no further step to show.
 */
const LAST = '/pages/grow/improveData/ImproveData'
beforeEach(() => localStorage.clear())

// Each letter becomes a path, so 'ab' means /a and /b, while the route has no slash. Without a
// route, the first step is next. The fourth step leads to the last page even if more are listed:
// after 'd' in 'abcdef' comes `LAST`, not /e. An unknown route has no next page.
test.each([
  ['abcd', undefined, '/a'],
  ['abcd', 'b', '/c'],
  ['abcd', 'd', LAST],
  ['ab', 'b', LAST],
  ['abcdef', 'd', LAST],
  ['ab', 'x', undefined],
])('with the steps %s, the one after %s is %s', (steps, route, next) => {
  expect(
    getNextPath(
      [...steps].map((step) => `/${step}`),
      route,
    ),
  ).toBe(next)
})

test('without steps there is no next page, and a toast says so', () => {
  expect(getNextPath([])).toBeUndefined()
  expect(feedback.toast?.text).toBe('Path Error')
})

test('each form and person has a separate draft, and empty lists are no draft', () => {
  // The own draft names no friend, so its key ends with the id of the signed-in user, 37. The
  // session therefore has to start before the first save.
  startSession({ token: 't', userinfo: { userId: 37 } })
  const [own, friend] = [{ formId: '1' }, { formId: '1', friendId: 601 }]
  saveCheckData(own, 'a', [3, 7])
  saveCheckData(own, 'b', [])
  saveCheckData(friend, 'a', [])
  expect(storage.get('checkId1friendId37')).toEqual({ a: [3, 7], b: [] })
  // One filled list is enough for a draft, so the empty 'b' doesn't matter. The friend has nothing
  // but an empty list, and form 2 has no entry.
  expect([own, friend, { formId: '2' }].map(hasDraft)).toEqual([true, false, false])
  removeCheckData(own)
  // Removing the own draft leaves the friend's entry for the same form in place.
  expect([own, friend].map(getHistoryCheckData)).toEqual([{}, { a: [] }])
})

test('the first step gets either the friend or the promoter, and "0" is a promoter', () => {
  // The promoter '0' has to survive, also inside `nextPageObj`. The query has no form id, so `id`
  // falls back to '1'.
  expect(createFirstStepQuery({ promoteId: '0', source: '6' }, 0)).toEqual({
    sex: 0,
    source: '6',
    id: '1',
    promoteId: '0',
    nextPageObj: { source: '6', friendId: '', promoteId: '0' },
  })
  // If the query has both, the friend wins.
  expect(createFirstStepQuery({ friend: '601', promoteId: '5' }, 1)).not.toHaveProperty('promoteId')
})

// The first case is cut-off JSON; the others are valid JSON, but not plain objects. None may
// throw, and the friend still comes from the query.
test.each(['{"friendId', 'null', '[1]', '"text"'])('the invalid nextPageObj %s is ignored', (nextPageObj) => {
  expect(parseStepQuery({ nextPageObj, friend: '601' }).nextPageObj).toEqual({ friendId: '601' })
})

test('selected ids are sent in the order of the list, once each, and only if the list still has them', () => {
  const group = (...ids: number[]) => ({ items: ids.map((id) => ({ id, name: '' })) })
  // The groups list 5, 3, 3, 1, 2. The second 3 is a duplicate, 2 isn't selected and 99 is in no
  // group, which leaves 5, 3, 1.
  expect(normalizeSelection([group(5, 3), group(3, 1, 2)], [1, 3, 99, 5])).toEqual([5, 3, 1])
})

test('a body mass index on a limit belongs to the higher band, and a missing one to none', () => {
  // `map` also passes the index and the array, so a second parameter added to a function used like
  // this would receive the index.
  expect([16.9, 17, '18.5', 24.9, 25, 30, 39.9, 40].map(findBmiBand)).toEqual([0, 1, 2, 2, 3, 4, 4, 5])
  expect([16, undefined, ''].map(getBmiLabel)).toEqual(['极纤瘦', '', ''])
})

test.each([
  ['1,0,1', '症状 好习惯 既往史'],
  ['0,1,0', '症状 坏习惯'],
  ['1,,1', '症状 好习惯 既往史'],
  ['1', '症状 坏习惯 好习惯 既往史'],
  ['', '症状 坏习惯 好习惯 既往史'],
])('a check with the remark "%s" has asked for %s', (remark, titles) => {
  // An empty part between commas, as in '1,,1', hides its category like a 0 does; a part that is
  // missing with its comma doesn't.
  expect(getAskedCategories(remark).map(({ title }) => title)).toEqual(titles.split(' '))
})

test('a stored group counts its own items', () => {
  storeCategories({ goodHabitCount: { finishCount: 9, finishList: [{ id: 1, itemName: '散步' }] } })
  expect(getStoredSections(3).map(({ title, count }) => title + count)).toEqual(['新增0', '保持0', '丢失1'])
})

test('directions are combined by index, may use the earlier courses, and have no bar from parent 7 on', () => {
  const courseList = [{ courseId: 1, courseType: 2 }]
  const now = [
    { value: 20, parentId: 1, courseList: [] },
    { value: 5, parentId: 7, courseList },
    { value: 40, parentId: 3 },
  ]
  // The first direction borrows the earlier courses because its own list is empty. The second has
  // the values 5 and 9 but no bars, as its parent is 7. The third has no earlier partner, so it
  // has one bar.
  expect(toDirections(now, [{ value: 60, courseList }, { value: 9 }])).toEqual([
    { bars: [20, 60], courses: courseList },
    { bars: [], courses: courseList },
    { bars: [40], courses: [] },
  ])
})

// 循环 is second in one list and first in the other, so pairing by index would put 70 next to 免疫. A
// name without a partner gets 0 on the right.
test('the older comparison combines directions by name', () => {
  const bars = toFacingBars(
    [
      { name: '免疫', value: 50 },
      { name: '循环', value: 30 },
    ],
    [{ name: '循环', value: 70 }],
  )
  expect(bars.slice(0, 2)).toMatchObject([
    { name: '免疫', left: 50, right: 0 },
    { name: '循环', left: 30, right: 70 },
  ])
})

test('unknown values are left out, and the sex 0 is known', () => {
  // The sex 0 is falsy but means 男, so a check for truthiness would lose it.
  expect([formatNameAndSex('一二三四五六七八九', 0), formatNameAndSex('小周', -1)]).toEqual([
    '一二三四五六七八九.../男',
    '小周',
  ])
  expect(['[1,2]', '[]', '{}', '头晕', undefined].map(countSymptoms)).toEqual([2, 0, undefined, undefined, undefined])
  const values = (bloodpressure: string) =>
    toMeasurementRows({ age: 30, circumference: 0, bloodpressure }).map(({ value }) => value)
  // Missing values keep their row as an empty text, which keeps the blood pressure at index 4. A 0
  // counts as missing, and then there is no unit either.
  expect(values('120/80')).toEqual(['30', '', '', '', '120/80mmHg', ''])
  expect(values('0')[4]).toBe('')
})

test('the older form sends its optional texts as numbers', () => {
  const fields = toRequestFields({ sex: '男', waistline: '0080', bloodSugar: '.', bloodPressure: '' })
  // Leading zeros disappear, so '0080' becomes 80. Texts without a number, '.' and '', become 0.
  expect(fields).toEqual({ sex: 0, circumference: 80, bloodsugar: 0, bloodpressure: 0 })
})

test.each([
  [{ share: true }, '我的自检表 粉丝管理 健康豆 分享管理'],
  [{ auth: true, isIntegral: true, isTeamRecommend: true }, '我的自检表 好友自检表 粉丝管理 健康豆 分享管理'],
  [{ auth: true, share: true }, '我的自检表 好友自检表 邀请检测 粉丝管理 健康豆 粉丝自检 分享管理'],
  [{ auth: true, share: true, isIntegral: true }, '我的自检表 好友自检表 邀请检测 粉丝管理 粉丝自检 健康豆'],
])('the tools for a user with %o', (flags, names) => {
  // The order counts as well. The last two rows differ in `isIntegral`, which here removes 分享管理
  // and moves 健康豆 to the end.
  expect(getTools(flags).map(({ name }) => name)).toEqual(names.split(' '))
})

test('the dashboard has placeholders before the first check, and keeps data that a response leaves out', () => {
  expect(toSectors([])[0]).toMatchObject({ tip: '毒素:17%', color: '#D68389' })
  const before = { auth: true, numInfo: { th: 3 }, recommendUserInfo: { name: '林老师' } }
  // `numInfo` is missing in the response and stays, and an empty `recommendUserInfo` keeps the
  // earlier name. `auth` is the exception: it is reset if the response lacks it.
  expect(mergeDashboard(before, { recommendUserInfo: {} })).toEqual({ ...before, auth: undefined })
  // Unlike an empty object, a missing `recommendUserInfo` clears the earlier one.
  expect(mergeDashboard(before, {}).recommendUserInfo).toBeUndefined()
})
