/** What users submit about practical classes. */

import { expect } from '@playwright/test'
import { INTRO_STATUS } from '../../src/apis/records/classSignUp.ts'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser, type SeedUserKey } from '../../server/core/users.ts'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds.ts'
import { getPaidTickets, findTicketForActivity } from '../../server/database/tickets/classTickets.ts'
import { STUDENT_ORDER_ID } from '../../server/database/tickets/offlineTicketSeeds.ts'
import { getApplications } from '../../server/practice/applications.endpoints.ts'
import { getRatings } from '../../server/tickets/ratings.endpoints.ts'
import { getButtonOnScreen, getTopPage, tap, tapOnScreen } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import { childPage, classSignUpPage, oldVoucherPage, signInPage, studentOrderPage } from './routes.ts'

/**
 * `main` must start without a ticket to the next activity, but with one to today's, because the
 * child and the sign-in below are changes to an existing ticket.
 */
const { NEXT: NEXT_ACTIVITY, TODAY: TODAYS_ACTIVITY } = OFFLINE_ACTIVITY_ID

/**
 * The result can be missing, so callers that read a field of the ticket use `?.`, and `countIf`
 * turns a missing ticket into 0.
 */
const findTicket = (db: Database, user: SeedUserKey, activityId: number) =>
  findTicketForActivity(db, getSeedUser(db, user).userId, activityId)

/**
 * This has to differ from the name that the child has in the seed data. Otherwise the count would
 * be 1 before anything is submitted.
 */
const CHANGED_CHILD_NAME = '陆小小'
/**
 * The form is filled with the same text that `draftText` names, so both have to use this constant.
 */
const RATING_TEXT = '讲得很耐心'

/** Returns 1 once the server has made the change, and 0 before that, as `countSubmissions` has to. */
const countIf = (hasChanged: unknown) => (hasChanged ? 1 : 0)
/**
 * An order can have several tickets, and some may not be for an activity yet. Callers filter the
 * result by the change they wait for.
 */
const getTicketsOfOrder = (db: Database, orderId: number) =>
  getPaidTickets(db).filter(({ order }) => order.id === orderId)

// Some of these forms are only a button. Their `fillForm` waits until the button can be tapped.
export default defineSubmissions([
  {
    title: 'the exchange of a voucher for a ticket',
    path: classSignUpPage(NEXT_ACTIVITY, INTRO_STATUS.EXCHANGE_VOUCHER),
    fillForm: (page) => expect(getButtonOnScreen(page, '免费兑换')).toBeEnabled(),
    submit: (page) => tap(page, '免费兑换'),
    endpoint: 'FreeConvertibility',
    countSubmissions: (db) => countIf(findTicket(db, 'main', NEXT_ACTIVITY)),
    hasNoInput: true,
  },
  {
    title: 'the exchange of a voucher on the older form',
    path: oldVoucherPage(NEXT_ACTIVITY),
    user: 'learner',
    fillForm: (page) => expect(getButtonOnScreen(page, '立即支付')).toBeEnabled(),
    submit: (page) => tap(page, '立即支付'),
    endpoint: 'signUpForFree',
    // The lookup has to name the same user as `user` above. With `main`, the count would not show
    // this exchange.
    countSubmissions: (db) => countIf(findTicket(db, 'learner', NEXT_ACTIVITY)),
    hasNoInput: true,
  },
  {
    title: 'the details of a child',
    path: childPage(TODAYS_ACTIVITY),
    fillForm: (page) => getTopPage(page).getByLabel('姓名').fill(CHANGED_CHILD_NAME),
    submit: (page) => tap(page, '保存'),
    endpoint: 'addOrEditCompanion',
    // If the ticket or its child is missing, `undefined` is compared with the name, which gives 0
    // instead of an error.
    countSubmissions: (db) => countIf(findTicket(db, 'main', TODAYS_ACTIVITY)?.child?.name === CHANGED_CHILD_NAME),
  },
  {
    title: 'an application for the training camp for class officers',
    path: '/pages/practicalUser/signUp/SignUp?type=cadres',
    // The assistant is chosen in a picker, which has to be confirmed here. `submit` should contain
    // only what sends the form.
    async fillForm(page) {
      await getTopPage(page).getByPlaceholder('请输入姓名').fill('陆晓雯')
      await getTopPage(page).getByPlaceholder('请输入手机号').fill('13800001000')
      await page.getByRole('button', { name: /请选择助教/ }).click()
      await page.getByRole('radio').first().check()
      await tapOnScreen(page, '确认')
    },
    submit: (page) => tap(page, '提交申请'),
    endpoint: 'getPracticeApply',
    // This counts the applications of all users, not just whether there is one. A second stored
    // application would therefore show, unlike with `countIf`, which stops at 1.
    countSubmissions: (db) => getApplications(db).length,
  },
  {
    title: 'the rating of an assistant',
    path: profilePage('survey/Survey'),
    async fillForm(page) {
      await getTopPage(page).getByRole('textbox').fill(RATING_TEXT)
      await getTopPage(page).getByRole('radio', { name: '4星' }).click()
    },
    submit: (page) => tap(page, '提交'),
    endpoint: 'submitAssistantScore',
    countSubmissions: (db) => getRatings(db).ofAssistant.size,
    draftText: RATING_TEXT,
  },
  {
    title: 'a sign-up on behalf of a student',
    path: studentOrderPage(STUDENT_ORDER_ID.WITH_VOUCHER),
    // There is nothing to fill in, but the order has to be on the page before `submit` looks for
    // its button.
    fillForm: (page) => getTopPage(page).getByText('门票状态').waitFor(),
    // The first tap only asks for confirmation, and the second one sends the request. Both belong
    // to the submission, so that a repeated `submit` starts from the page again.
    async submit(page) {
      await tap(page, '帮TA报名')
      await tapOnScreen(page, '确定')
    },
    endpoint: 'helpOtherSignUp',
    // The ticket belongs to the order even before the sign-up, so the number of tickets would
    // prove nothing. What changes is that a ticket gets an `activityId`.
    countSubmissions: (db) =>
      getTicketsOfOrder(db, STUDENT_ORDER_ID.WITH_VOUCHER).filter(({ activityId }) => activityId).length,
    hasNoInput: true,
  },
  {
    title: 'the postponement of a ticket',
    path: studentOrderPage(STUDENT_ORDER_ID.WITH_TICKET),
    fillForm: (page) => getTopPage(page).getByText('门票状态').waitFor(),
    async submit(page) {
      await tap(page, '帮TA延期')
      await tapOnScreen(page, '延期')
    },
    endpoint: 'adjournmentApplication',
    // The postponed ticket stays in the order and is only marked, so the marked tickets are
    // counted.
    countSubmissions: (db) =>
      getTicketsOfOrder(db, STUDENT_ORDER_ID.WITH_TICKET).filter(({ isPostponed }) => isPostponed).length,
    hasNoInput: true,
  },
  {
    title: 'the sign-in at the venue',
    path: signInPage(TODAYS_ACTIVITY),
    fillForm: (page) => expect(getButtonOnScreen(page, '立即签到')).toBeEnabled(),
    submit: (page) => tap(page, '立即签到'),
    endpoint: 'offlinePracticeSignIn',
    // The ticket exists before the sign-in. Only the time in `signedInAt` tells that the student
    // has come.
    countSubmissions: (db) => countIf(findTicket(db, 'main', TODAYS_ACTIVITY)?.signedInAt),
    hasNoInput: true,
  },
])
