import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { goals } from '../../server/plans/goals.ts'
import { keeps, plans } from '../../server/database/plans/plans.ts'
import { addPhotos } from '../support/album.ts'
import { submissionList } from '../support/submissionList.ts'
import { button, onTop, press, tap, tapWith } from '../support/onScreen.ts'

const home = (page: string) => `/pages/home/${page}`
const planOf = (db: Database, id: number) => plans(db).find(({ planId }) => planId === id)!
const goalOf = (db: Database, id: number) => goals(db).find((goal) => goal.id === id)!
const me = (db: Database) => getSeedUser(db, 0).userId
/** Nothing to fill in: the page just has to be there. */
const waitFor = (name: string) => (on: Page) => button(on, name).waitFor()

export default submissionList([
  {
    what: 'a check-in with a photo that isn’t posted',
    address: home('targetClick/TargetClick?planId=2'),
    async fill(on) {
      await on.getByLabel('正文').fill('跳绳三百个')
      await addPhotos(on, 1)
      await onTop(on).getByRole('checkbox', { name: '分享到“学习圈”' }).uncheck()
    },
    send: (on) => tap(on, '打卡'),
    call: 'submitPlan',
    count: (db) => planOf(db, 2).checkIns.length,
    typed: '跳绳三百个',
  },
  {
    what: 'a check-in by one tap',
    address: home('personalPlanDetail/PersonalPlanDetail?planId=1'),
    fill: waitFor('打卡'),
    send: (on) => tap(on, '打卡'),
    call: 'submitPlan',
    count: (db) => planOf(db, 1).checkIns.length,
    typed: null,
  },
  {
    what: 'a comment on a check-in',
    address: home('clockRecord/ClockRecord?planId=3'),
    async fill(on) {
      await onTop(on).getByRole('button', { name: /^评论/ }).first().click()
      await on.getByLabel('评论内容').fill('一起加油呀')
    },
    send: (on) => tap(on, '发送'),
    call: 'planUserLogComment',
    count: (db) =>
      planOf(db, 3)
        .checkIns.flatMap(({ comments }) => comments)
        .filter(({ content }) => content === '一起加油呀').length,
    typed: '一起加油呀',
    open: (on) => onTop(on).getByRole('button', { name: /^评论/ }).first().click(),
  },
  {
    what: 'a new plan',
    address: home('createPlan/CreatePlan?id=6'),
    fill: (on) => tap(on, '共享'),
    send: (on) => tap(on, '确定'),
    call: 'addOrUpdatePlanInfo',
    count: (db) => plans(db).length,
  },
  {
    what: 'joining a plan',
    address: home('planDetail/PlanDetail?planId=5'),
    // The log comes last: a call that is still out would meet the expired login before the tap.
    fill: (on) =>
      onTop(on)
        .getByText(/完成打卡|暂无数据/)
        .first()
        .waitFor(),
    send: (on) => tap(on, '加入'),
    call: 'addPlan',
    count: (db) => planOf(db, 5).memberIds.length,
    typed: null,
  },
  {
    what: 'leaving a plan',
    address: home('planDetail/PlanDetail?planId=2'),
    fill: (on) => onTop(on).getByText('移除计划').waitFor(),
    async send(on) {
      await tapWith(on, '移除计划')
      await press(on, '确认')
    },
    call: 'deletePlan',
    count: (db) => Number(!keeps(planOf(db, 2), me(db))),
    typed: null,
  },
  {
    what: 'an older goal',
    address: home('editTarget/EditTarget?id=5'),
    fill: waitFor('添加目标'),
    send: (on) => tap(on, '添加目标'),
    call: 'addGoal',
    count: (db) => goalOf(db, 5).participants.size,
    typed: null,
  },
  {
    what: 'a check-in on an older goal',
    address: home('targetRankeDetail/TargetRankeDetail?id=1&title=喝水'),
    fill: waitFor('打卡'),
    send: (on) => tap(on, '打卡'),
    call: 'submitClock',
    count: (db) => goalOf(db, 1).participants.get(me(db))!.checkIns.size,
    typed: null,
  },
])
