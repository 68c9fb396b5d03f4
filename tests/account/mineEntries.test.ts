/** Tests which entries the "mine" tab has for which users, and what they open. */

import { describe, expect, test } from 'vitest'
import { USER_LEVEL, VIDEO_CHANNEL_FORM_ID, type SelfCheckCount } from '@/apis/records/mineTab'
import { getRoleGrids, getRowEntries, getTopEntries, type Viewer } from '@/pages/mine/entries'

/**
 * `fields` replaces whole defaults: a `member` that is passed isn't merged with anything. Without
 * one, the user has no level, and so none of the entries that depend on it.
 */
const createViewer = (fields: Partial<Viewer>): Viewer => ({
  member: {},
  token: 't',
  isIos: false,
  canSeeCompanySales: false,
  isCoach: false,
  ...fields,
})
const getGridEntries = (viewer: Viewer) => getRoleGrids(viewer).flatMap(({ entries }) => entries)
/**
 * The order of the three parts matters, because the lists below are compared in order.
 */
const getAllTexts = (viewer: Viewer) =>
  [...getTopEntries(viewer), ...getGridEntries(viewer), ...getRowEntries(viewer)].map(({ text }) => text)

/** Users with a level below `LEARNER` have no fans yet, so they don't see the entries about fans. */
const LEVEL_WITHOUT_FANS = 2
/**
 * Reviewers see only four of these, so their row below spells them out.
 */
const BASIC_ENTRIES = ['作业', '门票', '荣誉', '订单', '收藏', '设置']
const FAN_ENTRIES = ['帮助人数', '健康豆']
const SALES_ENTRIES = ['邀请报名', '学员名单', '实战班业绩', '落地训业绩']

// A salesperson needs the right as well as the count for 业务简介, so those two rows differ in
// `distributionRights` alone. For the parent coach, an empty `telephone` must count as missing:
// then `mobile` is used and 订单线索 appears, while a parent coach with neither number doesn't get it.
// In the first row, `canSeeCompanySales` adds no entry by itself.
test.each<{ user: string; viewer: Viewer; expected: string[] }>([
  {
    user: "a new user, even if they may see the company's data",
    viewer: createViewer({ member: { levelId: LEVEL_WITHOUT_FANS }, canSeeCompanySales: true }),
    expected: BASIC_ENTRIES,
  },
  { user: 'a user on iOS', viewer: createViewer({ isIos: true }), expected: [...BASIC_ENTRIES, '账户'] },
  { user: 'a coach', viewer: createViewer({ isCoach: true }), expected: [...BASIC_ENTRIES, '训练数据'] },
  {
    user: "an app store's reviewer",
    viewer: createViewer({ member: { levelId: USER_LEVEL.LEARNER, isReviewer: 1 } }),
    expected: ['作业', '订单', '收藏', '设置'],
  },
  {
    user: 'a team leader',
    viewer: createViewer({ member: { levelId: USER_LEVEL.TEAM_LEADER, isTeamRecommend: true } }),
    expected: [...BASIC_ENTRIES, ...FAN_ENTRIES, '分享管理', '团队服务海报'],
  },
  {
    user: 'a parent coach whose phone number is in another field',
    viewer: createViewer({ member: { levelId: USER_LEVEL.PARENT_COACH, telephone: '', mobile: '1' } }),
    expected: [...BASIC_ENTRIES, '订单线索', ...FAN_ENTRIES],
  },
  {
    user: 'a parent coach without a phone number',
    viewer: createViewer({ member: { levelId: USER_LEVEL.PARENT_COACH } }),
    expected: [...BASIC_ENTRIES, ...FAN_ENTRIES],
  },
  {
    user: 'a salesperson without the right to share introductions to the business',
    viewer: createViewer({ member: { ifMarket: 1, businessIntroductionCount: 1, distributionRights: false } }),
    expected: [...BASIC_ENTRIES, ...SALES_ENTRIES],
  },
  {
    user: 'a salesperson with the right to share introductions to the business',
    viewer: createViewer({ member: { ifMarket: 1, businessIntroductionCount: 1, distributionRights: true } }),
    expected: [...BASIC_ENTRIES, '业务简介', ...SALES_ENTRIES],
  },
  {
    user: 'a user who can take the exams',
    viewer: createViewer({ member: { isShowExamCert: true } }),
    expected: [...BASIC_ENTRIES, '题库练习', '模拟考试', '正式考试'],
  },
])('the "mine" tab of $user has the entries $expected', ({ viewer, expected }) => {
  // `toEqual` fails on a missing, an extra or a moved entry alike.
  expect(getAllTexts(viewer)).toEqual(expected)
})

// Both rows use the same member, so the type in the address depends on `canSeeCompanySales` alone.
test.each([
  { title: 'a manager opens the sales statistics of the company', canSeeCompanySales: true, type: 'company' },
  { title: 'a salesperson opens the statistics of their own sales', canSeeCompanySales: false, type: 'sale' },
])('$title', ({ canSeeCompanySales, type }) => {
  const STATISTICS = ['实战班业绩', '落地训业绩']
  const entries = getGridEntries(createViewer({ member: { ifMarket: 1 }, canSeeCompanySales }))
  // The entries are picked by text, not by position, so other entries for sales can be added to
  // the grid.
  const statistics = entries.filter(({ text }) => STATISTICS.includes(text))
  expect(statistics.map(({ target }) => target)).toEqual([
    { kind: 'page', route: `/pages/profile/achievementSheet/AchievementSheet?type=${type}` },
    { kind: 'page', route: `/pages/profile/achievementSheet/landingTrainingPerformance?type=${type}` },
  ])
})

describe('the entries for self-check forms', () => {
  const MAIN_FORM_ID = 1
  const MAIN_FORM_PAGE = '/pages/profile/vlCheck/VlCheck'

  function getFormEntries(selfCheckInfoVOList: SelfCheckCount[]) {
    // `auth` and `share` have different values, so the test would notice if they were swapped in
    // the query.
    const member = { levelId: USER_LEVEL.LEARNER, auth: true, share: false, selfCheckInfoVOList }
    // The entries about fans are in the same grid.
    return getGridEntries(createViewer({ member })).filter(({ text }) => !FAN_ENTRIES.includes(text))
  }

  test("the entry for the first form opens the page for the main form with the user's permissions, whatever its id is", () => {
    // The id differs from `MAIN_FORM_ID`, which shows that the position decides. The `&` has to be
    // encoded as `%26`; otherwise the name would end after `A` when the query is read.
    const [entry] = getFormEntries([{ id: 5, name: 'A&B的自检表', count: 120 }])
    const query = `auth=true&share=false&name=${encodeURIComponent('A&B的自检表')}`
    // There is only room for the first four characters of the name.
    expect(entry).toMatchObject({ text: 'A&B的', count: 120, target: { route: `${MAIN_FORM_PAGE}?${query}` } })
  })

  test('the further entries open the page for the main form, the page for other forms, or the video channel', () => {
    // The first form is skipped because it opens the main page whatever its id is. The second
    // opens that page because of its id, and its route has no query: the string is compared as a
    // whole, so permissions added there would fail the test.
    const [, mainForm, otherForm, videoChannel] = getFormEntries([
      { id: 5, name: '第一' },
      { id: MAIN_FORM_ID, name: '健康' },
      { id: 2, name: '儿童' },
      { id: VIDEO_CHANNEL_FORM_ID, name: '视频' },
    ])
    // `count` is missing in the input and becomes 0.
    expect(mainForm).toMatchObject({ count: 0, target: { route: MAIN_FORM_PAGE } })
    expect(otherForm).toMatchObject({ target: { route: '/pages/profile/physicalCheck/PhysicalCheck?id=2' } })
    expect(videoChannel).toMatchObject({ target: { kind: 'videoShare' } })
  })

  test('a form without a name has no entry', () => {
    // The lone form is also the first, so even the first place gives no entry without a name.
    expect(getFormEntries([{ id: 7 }])).toEqual([])
  })
})
