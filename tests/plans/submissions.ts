/**
 * The forms and buttons for plans and goals. `tests/submissions` submits each of them while something goes wrong.
 * `defineSubmissions` explains the options.
 */

import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import type { Plan } from '../../server/database/plans/plan.ts'
import { isMember, getAllPlans } from '../../server/database/plans/plans.ts'
import { getGoals, type Goal } from '../../server/plans/goals.ts'
import { addPhotos } from '../support/album.ts'
import { getButton, getTopPage, tap, tapOnScreen, tapContaining } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import {
  SHARED_PLAN_ID,
  DUE_PLAN_ID,
  GOAL_ID,
  UNCHOSEN_GOAL_ID,
  UNJOINED_PLAN_ID,
  PHOTO_PLAN_ID,
  UNUSED_TEMPLATE_ID,
} from './seedPlans.ts'

/**
 * Looks the plan up on each call, so a count taken after a submission sees the current record. The
 * id must exist in the seed data, because the `!` only silences the type check.
 */
const getPlan = (db: Database, id: number): Plan => getAllPlans(db).find(({ planId }) => planId === id)!
const getGoal = (db: Database, goalId: number): Goal => getGoals(db).find(({ id }) => id === goalId)!
const getMainUserId = (db: Database) => getSeedUser(db, 'main').userId

/** Creates a `fillForm` for pages with nothing to fill in. It waits until the button is there. */
const waitForButton = (name: string) => (page: Page) => getButton(page, name).waitFor()

/** Opens the comments on the first check-in in the log. */
const openCommentSheet = (page: Page) => getTopPage(page).getByRole('button', { name: /^评论/ }).first().click()

const CHECK_IN_TEXT = '跳绳三百个'
/**
 * The submissions are counted by this text, so no comment in the seed data should have the same
 * one.
 */
const COMMENT = '一起加油呀'

/**
 * In each entry `fillForm` brings the page to the point where one action is left, `submit`
 * performs it, and `countSubmissions` reads the server's records. The count tells whether a
 * submission really arrived, whatever the page claims. It may start above zero, as one submission
 * adds one to it.
 */
export default defineSubmissions([
  {
    title: 'a check-in with a photo, which is not posted to the circle',
    path: `/pages/home/targetClick/TargetClick?planId=${PHOTO_PLAN_ID}`,
    async fillForm(page) {
      await page.getByLabel('正文').fill(CHECK_IN_TEXT)
      await addPhotos(page, 1)
      // The box is ticked at first, so without this step the check-in would also be posted to the
      // circle.
      await getTopPage(page).getByRole('checkbox', { name: '分享到“学习圈”' }).uncheck()
    },
    submit: (page) => tap(page, '打卡'),
    endpoint: 'submitPlan',
    // Counts the check-ins of all members, including the seeded ones.
    countSubmissions: (db) => getPlan(db, PHOTO_PLAN_ID).checkIns.length,
    draftText: CHECK_IN_TEXT,
  },
  {
    title: 'a check-in with one tap',
    path: `/pages/home/personalPlanDetail/PersonalPlanDetail?planId=${DUE_PLAN_ID}`,
    fillForm: waitForButton('打卡'),
    submit: (page) => tap(page, '打卡'),
    endpoint: 'submitPlan',
    countSubmissions: (db) => getPlan(db, DUE_PLAN_ID).checkIns.length,
    hasNoInput: true,
  },
  {
    title: 'a comment on a check-in',
    path: `/pages/home/clockRecord/ClockRecord?planId=${SHARED_PLAN_ID}`,
    // The text field is part of the comment sheet, so the sheet has to open first. `reopenForm`
    // repeats only this step, which leaves the field as the app restores it.
    async fillForm(page) {
      await openCommentSheet(page)
      await page.getByLabel('评论内容').fill(COMMENT)
    },
    submit: (page) => tap(page, '发送'),
    endpoint: 'planUserLogComment',
    // Searches all check-ins of the plan, so the count doesn't depend on which one comes first in
    // the log.
    countSubmissions(db) {
      const comments = getPlan(db, SHARED_PLAN_ID).checkIns.flatMap((checkIn) => checkIn.comments)
      return comments.filter(({ content }) => content === COMMENT).length
    },
    draftText: COMMENT,
    reopenForm: openCommentSheet,
  },
  {
    title: 'a new plan',
    path: `/pages/home/createPlan/CreatePlan?id=${UNUSED_TEMPLATE_ID}`,
    // The template supplies the other settings, so choosing the type is enough for a valid form.
    fillForm: (page) => tap(page, '共享'),
    submit: (page) => tap(page, '确定'),
    endpoint: 'addOrUpdatePlanInfo',
    // Counts the plans of all users, since a new one has no id known in advance.
    countSubmissions: (db) => getAllPlans(db).length,
  },
  {
    title: 'joining a plan',
    path: `/pages/home/planDetail/PlanDetail?planId=${UNJOINED_PLAN_ID}`,
    // Waits for the log, which the page loads last. Some tests let the login expire before the tap, and a later request
    // would then open the login page too early.
    fillForm: (page) =>
      getTopPage(page)
        .getByText(/完成打卡|暂无数据/)
        .first()
        .waitFor(),
    submit: (page) => tap(page, '加入'),
    endpoint: 'addPlan',
    countSubmissions: (db) => getPlan(db, UNJOINED_PLAN_ID).memberIds.length,
    hasNoInput: true,
  },
  {
    title: 'leaving a plan',
    path: `/pages/home/planDetail/PlanDetail?planId=${PHOTO_PLAN_ID}`,
    // Waits for the entry that removes the plan, so that `submit` doesn't tap before the page has
    // loaded.
    fillForm: (page) => getTopPage(page).getByText('移除计划').waitFor(),
    // The first tap only opens a dialog, and the request goes out after the confirmation. The
    // dialog lies outside the page that `tap` searches, hence `tapOnScreen`.
    async submit(page) {
      await tapContaining(page, '移除计划')
      await tapOnScreen(page, '确认')
    },
    endpoint: 'deletePlan',
    // Leaving takes a member away, so the count is turned round: 0 while the user is a member and
    // 1 afterwards. It rises with a success like the other counts.
    countSubmissions: (db) => (isMember(getPlan(db, PHOTO_PLAN_ID), getMainUserId(db)) ? 0 : 1),
    hasNoInput: true,
  },
  {
    title: 'adding a goal',
    path: `/pages/home/editTarget/EditTarget?id=${UNCHOSEN_GOAL_ID}`,
    fillForm: waitForButton('添加目标'),
    submit: (page) => tap(page, '添加目标'),
    endpoint: 'addGoal',
    // Participants are stored by user id, so the size grows by one when the user adds the goal.
    countSubmissions: (db) => getGoal(db, UNCHOSEN_GOAL_ID).participants.size,
    hasNoInput: true,
  },
  {
    title: 'a check-in for a goal',
    path: `/pages/home/targetRankeDetail/TargetRankeDetail?id=${GOAL_ID}&title=喝水`,
    fillForm: waitForButton('打卡'),
    submit: (page) => tap(page, '打卡'),
    endpoint: 'submitClock',
    // The user must already take part in this goal. Otherwise there is no participation to read,
    // and the count would throw.
    countSubmissions(db) {
      const participation = getGoal(db, GOAL_ID).participants.get(getMainUserId(db))!
      return participation.checkIns.size
    },
    hasNoInput: true,
  },
])
