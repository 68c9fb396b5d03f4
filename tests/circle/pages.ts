/** The pages of the learning circle. `PageCase` explains the fields. */

import { TIP_RESOURCE } from '../../src/apis/records/tips.ts'
import { buildLink } from '../../src/navigation/route.ts'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { FORUM } from '../../server/database/circle/forums.ts'
import { definePages } from '../support/definePages.ts'
import { getFirstCommentPath, SLEEP_POST_ID, SLEEP_POST_PATH, WELCOME_POST_ID } from './seedPosts.ts'

/**
 * The paths that need this id are functions of the database, because the id has to be read from
 * the seeded data and isn't a constant like `FORUM.HELP`.
 */
const getMainUserId = (db: Database) => getSeedUser(db, 'main').userId

/**
 * The regular expressions have the flag `s`, so `.*` also runs across line breaks. They demand
 * several texts in the given order, for example a post's thanks before its comments, where a plain
 * string demands a single one.
 */
export default definePages([
  { path: '/pages/circle/Circle', expectedText: /睡眠小屋.*欢迎来到学习圈/s },
  { path: `/pages/cycle/sectionDetail/SectionDetail?id=${FORUM.HELP}`, expectedText: /你的难题.*求助/s },
  { path: '/pages/cycle/plateList/PlateList', expectedText: '情绪树洞' },
  { path: '/pages/cycle/issueTrends/IssueTrends', expectedText: '选择要发布的版块' },
  { path: SLEEP_POST_PATH, expectedText: /3人感恩.*全部评论.*恭喜妈妈/s },
  {
    // A comment has no constant for its id here, so its path is looked up through the post it
    // belongs to.
    path: (db) => getFirstCommentPath(db, WELCOME_POST_ID),
    expectedText: /潜水半年.*全部回复.*常来坐坐/s,
  },
  {
    path: buildLink('pages/cycle/cycleThankfulNotice/CycleThankfulNotice', {
      resourceId: SLEEP_POST_ID,
      resourceType: TIP_RESOURCE.POST,
    }),
    expectedText: '自愿赠与',
  },
  { path: '/pages/cycle/messageCenter/MessageCenter', expectedText: '评论了你的帖子' },
  {
    path: (db) => `/pages/cycle/personalInfo/PersonalInfo?id=${getMainUserId(db)}`,
    expectedText: /获得勋章.*点头像/s,
  },
  {
    // `searchUserId` decides whose list is requested, while `navigationText` is worded from the
    // view of that same user. Keep the two in step when adding a case.
    path: (db) =>
      buildLink('pages/cycle/interestList/InterestList', {
        navigationText: '我关注的',
        searchUserId: getMainUserId(db),
      }),
    expectedText: '互相关注',
  },
  {
    path: (db) =>
      buildLink('pages/cycle/fansList/FansList', { navigationText: '关注我的', searchUserId: getMainUserId(db) }),
    expectedText: '橙子妈妈',
  },
  {
    path: '/pages/cycle/rankingList/RankingList',
    expectedText: '历史搜索',
    localStorage: { 'ranking-history': ['林老师', '妈妈'] },
  },
  { path: '/pages/cycle/listFocus/ListFocus', expectedText: '林老师' },
  { path: '/pages/cycle/medal/Medal', expectedText: /满级.*未获得.*春日共读/s },
  { path: '/pages/cycle/certificate/Certificate', expectedText: /点击领取.*查看详情/s },
  {
    // The expected text contains 3人感恩 although `rewardNum` is 4. The match therefore has to come
    // from the list itself and can't be satisfied by the number in the link.
    path: (db) =>
      buildLink('pages/cycle/gratitudeList/GratitudeList', {
        navigationText: '收到感恩',
        rewardNum: 4, // The page only shows this number, so it doesn't have to fit the seed data.
        searchUserId: getMainUserId(db),
      }),
    expectedText: '睡眠小屋｜帖子·3人感恩',
  },
  // This page belongs to the profile, but shows homework, which is stored as posts of the circle.
  { path: '/pages/profile/taskManager/TaskManager', expectedText: '学习人数' },
])
