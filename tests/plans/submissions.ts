import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { goals } from '../../server/plans/goals.ts'
import { isMember, plans } from '../../server/database/plans/plans.ts'
import { addPhotos } from '../support/album.ts'
import { submissionList } from '../support/submissionList.ts'
import { getButton, getTopPage, tapAnywhere, tap, tapContaining } from '../support/pageActions.ts'

const home = (page: string) => `/pages/home/${page}`
const planOf = (db: Database, id: number) => plans(db).find(({ planId }) => planId === id)!
const goalOf = (db: Database, id: number) => goals(db).find((goal) => goal.id === id)!
const me = (db: Database) => getSeedUser(db, 'main').userId
/** Nothing to fill in: the page just has to be there. */
const waitFor = (name: string) => (on: Page) => getButton(on, name).waitFor()

export default submissionList([
  {
    title: 'a check-in with a photo that isn’t posted',
    path: home('targetClick/TargetClick?planId=2'),
    async fillForm(on) {
      await on.getByLabel('正文').fill('跳绳三百个')
      await addPhotos(on, 1)
      await getTopPage(on).getByRole('checkbox', { name: '分享到“学习圈”' }).uncheck()
    },
    submit: (on) => tap(on, '打卡'),
    endpoint: 'submitPlan',
    countReceived: (db) => planOf(db, 2).checkIns.length,
    draftText: '跳绳三百个',
  },
  {
    title: 'a check-in by one tap',
    path: home('personalPlanDetail/PersonalPlanDetail?planId=1'),
    fillForm: waitFor('打卡'),
    submit: (on) => tap(on, '打卡'),
    endpoint: 'submitPlan',
    countReceived: (db) => planOf(db, 1).checkIns.length,
    hasNoInput: true,
  },
  {
    title: 'a comment on a check-in',
    path: home('clockRecord/ClockRecord?planId=3'),
    async fillForm(on) {
      await getTopPage(on).getByRole('button', { name: /^评论/ }).first().click()
      await on.getByLabel('评论内容').fill('一起加油呀')
    },
    submit: (on) => tap(on, '发送'),
    endpoint: 'planUserLogComment',
    countReceived: (db) =>
      planOf(db, 3)
        .checkIns.flatMap(({ comments }) => comments)
        .filter(({ content }) => content === '一起加油呀').length,
    draftText: '一起加油呀',
    reopenForm: (on) => getTopPage(on).getByRole('button', { name: /^评论/ }).first().click(),
  },
  {
    title: 'a new plan',
    path: home('createPlan/CreatePlan?id=6'),
    fillForm: (on) => tap(on, '共享'),
    submit: (on) => tap(on, '确定'),
    endpoint: 'addOrUpdatePlanInfo',
    countReceived: (db) => plans(db).length,
  },
  {
    title: 'joining a plan',
    path: home('planDetail/PlanDetail?planId=5'),
    // The log comes last: a call that is still out would meet the expired login before the tap.
    fillForm: (on) =>
      getTopPage(on)
        .getByText(/完成打卡|暂无数据/)
        .first()
        .waitFor(),
    submit: (on) => tap(on, '加入'),
    endpoint: 'addPlan',
    countReceived: (db) => planOf(db, 5).memberIds.length,
    hasNoInput: true,
  },
  {
    title: 'leaving a plan',
    path: home('planDetail/PlanDetail?planId=2'),
    fillForm: (on) => getTopPage(on).getByText('移除计划').waitFor(),
    async submit(on) {
      await tapContaining(on, '移除计划')
      await tapAnywhere(on, '确认')
    },
    endpoint: 'deletePlan',
    countReceived: (db) => Number(!isMember(planOf(db, 2), me(db))),
    hasNoInput: true,
  },
  {
    title: 'an older goal',
    path: home('editTarget/EditTarget?id=5'),
    fillForm: waitFor('添加目标'),
    submit: (on) => tap(on, '添加目标'),
    endpoint: 'addGoal',
    countReceived: (db) => goalOf(db, 5).participants.size,
    hasNoInput: true,
  },
  {
    title: 'a check-in on an older goal',
    path: home('targetRankeDetail/TargetRankeDetail?id=1&title=喝水'),
    fillForm: waitFor('打卡'),
    submit: (on) => tap(on, '打卡'),
    endpoint: 'submitClock',
    countReceived: (db) => goalOf(db, 1).participants.get(me(db))!.checkIns.size,
    hasNoInput: true,
  },
])
