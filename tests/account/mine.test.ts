/*
 * Calls the functions behind the "mine" tab, the website with sales orders and some profile pages
 * directly, without opening a page. The tests of the entries build a user with `viewer`, and
 * `gridEntries` and `texts` flatten what the tab offers that user into one list or one line of
 * text. The other tests compare inputs with results, mostly in tables. Only the ticket test needs
 * a server, and it replaces `fetch` to play the answers.
 */
import { expect, test, vi } from 'vitest'
import type { MemberRecord } from '@/apis/records/account'
import {
  buildParentCoachSalesOrderUrl,
  isAllowedParentCoachSalesOrderUrl,
  requestParentCoachSalesOrderTicket,
} from '@/features/account/salesOrders'
import { getRoleGrids, getRowEntries, getTopEntries, type Viewer } from '@/pages/mine/entries'
import { getCounters, normalizeMineHeaderColor, formatNickname } from '@/pages/mine/header'
import { groupCallingCodes } from '@/pages/profile/chooseArea/groupCallingCodes'
import { FAVORITE_TABS } from '@/pages/profile/collectList/favoriteTabs'
import { cleanCardPhone } from '@/pages/profile/peopleCard/useCard'

const viewer = (member: MemberRecord, more: Partial<Viewer> = {}): Viewer => ({
  member,
  token: 't',
  isIos: false,
  canSeeCompany: false,
  isCoach: false,
  ...more,
})
const gridEntries = (one: Viewer) => getRoleGrids(one).flatMap(({ entries }) => entries)
const texts = (one: Viewer) =>
  [...getTopEntries(one), ...gridEntries(one), ...getRowEntries(one)].map(({ text }) => text).join(' ')

const USUAL = '作业 门票 荣誉 订单 收藏 设置'
// The texts are joined in the order top, grids, rows, so the order is checked too. At level 28,
// `telephone: ''` must count as missing, so that `mobile` is used and 订单线索 appears.
test.each<[string, Viewer, string]>([
  ['a new member', viewer({ levelId: 2 }, { canSeeCompany: true }), USUAL],
  ['a coach on iOS', viewer({}, { isIos: true, isCoach: true }), `${USUAL} 账户 训练数据`],
  ['a reviewer', viewer({ levelId: 3, isReviewer: 1 }), '作业 订单 收藏 设置'],
  ['level 25', viewer({ levelId: 25, isTeamRecommend: true }), `${USUAL} 帮助人数 健康豆 分享管理 团队服务海报`],
  ['level 28 with a number', viewer({ levelId: 28, telephone: '', mobile: '1' }), `${USUAL} 订单线索 帮助人数 健康豆`],
  ['level 28 without one', viewer({ levelId: 28 }), `${USUAL} 帮助人数 健康豆`],
  [
    'sales staff',
    viewer({ ifMarket: 1, distributionRights: true, businessIntroductionCount: 1, isShowExamCert: true }),
    `${USUAL} 业务简介 邀请报名 学员名单 实战班业绩 落地训业绩 题库练习 模拟考试 正式考试`,
  ],
])('the entries of %s', (_, one, expected) => {
  expect(texts(one)).toBe(expected)
})

test('the sheets are the company’s only for those who may see them', () => {
  // For `ifMarket: 1` the grids hold 邀请报名, 学员名单 and then the two sheets, so `slice(2)` leaves the
  // sheets. An entry added before them would shift this.
  const sheets = (canSeeCompany: boolean) => gridEntries(viewer({ ifMarket: 1 }, { canSeeCompany })).slice(2)
  expect(JSON.stringify(sheets(true)).match(/type=\w+/g)).toEqual(['type=company', 'type=company'])
  expect(JSON.stringify(sheets(false)).match(/type=\w+/g)).toEqual(['type=sale', 'type=sale'])
})

test('the first self-check form opens as the main one, and 9999 is the video channel', () => {
  const selfCheckInfoVOList = [
    { id: 5, name: 'A&B的自检表', count: 120 },
    { id: 1, name: '健康' },
    { id: 2, name: '儿童' },
    { id: 9999, name: '视频' },
    { id: 7 },
  ]
  // `slice(2)` skips the two entries about fans. Exactly four must follow, as `toMatchObject` also
  // compares the length of arrays: the form with id 7 has no name and is left out.
  expect(gridEntries(viewer({ levelId: 3, auth: true, share: false, selfCheckInfoVOList })).slice(2)).toMatchObject([
    {
      text: 'A&B的',
      count: 120,
      target: {
        route: `/pages/profile/vlCheck/VlCheck?auth=true&share=false&name=${encodeURIComponent('A&B的自检表')}`,
      },
    },
    { count: 0, target: { route: '/pages/profile/vlCheck/VlCheck' } },
    { target: { route: '/pages/profile/physicalCheck/PhysicalCheck?id=2' } },
    { target: { kind: 'videoShare' } },
  ])
})

const BLUE = 'rgb(120, 150, 208)'
test.each([
  ['#1E90FF', '#1E90FF'],
  [' 30,144,255 ', 'rgb(30,144,255)'],
  ['RGBA(30,144,255,0.5)', 'RGBA(30,144,255,0.5)'],
  ['rgb(30,144,255,0.5)', BLUE],
  ['rgb(300,0,0)', BLUE],
  ['#12345', BLUE],
  ['red; background: url(x)', BLUE],
  [undefined, BLUE],
])('the colour %j is drawn as %s', (value, colour) => {
  expect(normalizeMineHeaderColor(value)).toBe(colour)
})

test('name and study time in the header', () => {
  // `map` also passes the index, so a second parameter of `formatNickname` would be filled by
  // accident here.
  expect(['一二三四五', '一二三四五六', ''].map(formatNickname)).toEqual([
    '一二三四五',
    '一二三四五六...',
    'Velmora用户',
  ])
  const time = (allTime?: string) => getCounters({ allTime })[0]
  expect([time('12.5h'), time('30m'), time()]).toMatchObject([
    { values: '12.5', unit: 'h' },
    { values: '30', unit: 'm' },
    { values: '0', unit: 'h' },
  ])
})

test('only the sales site’s own address with a ticket is loaded', () => {
  const site = 'https://coach.example'
  // The slashes at the end of the site and the spaces around the ticket are dropped, and the slash
  // within the ticket becomes `%2F`.
  const address = buildParentCoachSalesOrderUrl(`${site}//`, ' a/b ')
  expect(address).toBe(`${site}/#/pages/sales-order/index?ticket=a%2Fb`)
  expect(isAllowedParentCoachSalesOrderUrl(address, site)).toBe(true)
  // Each address differs from the good one in one point: an extra parameter, the case or the end
  // of the host, or the path. A URL parser would turn `Coach` into `coach`, so the text itself has
  // to match.
  const others = [
    `${address}&mobile=1`,
    `${address}&velmoraToken=t`,
    address.replace('coach', 'Coach'),
    address.replace('example', 'example.evil'),
    address.replace('index', 'other'),
  ]
  expect(others.filter((other) => isAllowedParentCoachSalesOrderUrl(other, site))).toEqual([])
  expect(buildParentCoachSalesOrderUrl('coach.example', 'a')).toBe('')
})

test.each<[status: number, body: string, outcome: unknown]>([
  [200, '{"code":200,"data":{"ticket":"a","expiresIn":60}}', { ticket: 'a', expiresIn: 60 }],
  [200, '{"ticket":7}', { ticket: '7', expiresIn: 0 }],
  [200, '{"code":500,"msg":"稍后再来"}', '稍后再来'],
  [200, '<html>', '订单线索登录票据无效'],
  [403, '{"message":" 不是教练 ","ticket":"a"}', '不是教练'],
  [500, 'null', '订单线索静默登录失败'],
  [0, 'no network', '订单线索静默登录失败，请稍后重试'],
])('a ticket answer of %i %s', async (status, body, outcome) => {
  // `Response` doesn't accept the status 0, so 0 stands for a failed connection, on which `fetch`
  // rejects with a `TypeError`.
  vi.stubGlobal('fetch', async () => (status ? new Response(body, { status }) : Promise.reject(new TypeError(body))))
  const asked = requestParentCoachSalesOrderTicket({
    apiBase: 'https://live.example',
    velmoraToken: 't',
    sourceType: 'A',
  })
  // A failure is turned into its message, so that one comparison serves both tickets and errors.
  expect(await asked.catch((error: Error) => error.message)).toEqual(outcome)
})

test('dialling codes are grouped as their categories first appear, behind the common ones', () => {
  const code = (countryName: string, category: string) => ({ countryName, category, countryCode: '1' })
  const groups = groupCallingCodes({
    codeList: [code('中', 'Z'), code('美', 'M'), code('智', 'Z')],
    cyCodeList: [code('中', 'Z')],
  })
  // Z comes before M because 中 is the first code in the list, and 智 joins the group that exists by
  // then. 中 is in both lists and appears twice.
  expect(groups.map(({ title, codes }) => `${title}:${codes.map(({ countryName }) => countryName)}`)).toEqual([
    '常用:中',
    'Z:中,智',
    'M:美',
  ])
})

test('among the favourites only a filmed course’s long title is cut', () => {
  // 31 and 32 lie on the two sides of the limit: 31 characters stay as they are, 32 get the dots.
  // The title of 40 has no video and stays whole.
  const course = (length: number, hasVideo: boolean) => ({ courseId: 1, courseTitle: '课'.repeat(length), hasVideo })
  const rows = FAVORITE_TABS[1].getRows({
    coursePageInfo: { courseList: [course(31, true), course(32, true), course(40, false)] },
  })
  expect(rows!.map(({ title }) => title)).toEqual(['课'.repeat(31), `${'课'.repeat(32)}...`, '课'.repeat(40)])
})

// Spaces, full-width brackets and `+86` are removed, while hyphens stay.
test.each([
  ['138 0000 1000', '13800001000'],
  ['+86 138-0000-1000', '138-0000-1000'],
  ['65-81230000', '65-81230000'],
  ['（010）6555 1234', '01065551234'],
])('the card takes %s as %s', (typed, taken) => {
  expect(cleanCardPhone(typed)).toBe(taken)
})
