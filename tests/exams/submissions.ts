/** The forms for exams. `tests/submissions` submits each of them while something goes wrong. */

import { EXAM_MODE } from '../../src/apis/records/exams.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getCandidate } from '../../server/database/exams/candidates.ts'
import { getExamOrders } from '../../server/database/exams/registrations.ts'
import { getButtonOnScreen, tap } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import { answerPaper } from './answerPaper.ts'

export default defineSubmissions([
  {
    title: 'the answers to a mock exam',
    path: profilePage(`exam/examination?type=${EXAM_MODE.MOCK}`),
    fillForm: answerPaper,
    submit: (page) => tap(page, '提交'),
    endpoint: 'submit/exam/paper',
    // Gives 1 only if the stored result for the mock mode has the score 100. If there is no
    // progress or no result yet, the optional chain ends in undefined and the count is 0. The
    // score is a state and not a list, so a paper that is stored twice still counts as 1.
    countSubmissions(db) {
      const { progress } = getCandidate(db, getSeedUser(db, 'main').userId)
      return progress.get(EXAM_MODE.MOCK)?.result?.score === 100 ? 1 : 0
    },
    skippedTests: { leavingPage: 'The page asks with a dialog of its own.' },
  },
  {
    title: 'the cancellation of an unpaid registration',
    path: profilePage('examRegistration/practicalClass/orderInfo'),
    user: 'unpaidExaminee',
    // There is nothing to fill in. This waits until the order has loaded.
    fillForm: (page) => getButtonOnScreen(page, '取消订单').isEnabled(),
    submit: (page) => tap(page, '取消订单'),
    endpoint: 'order/cancel',
    // Counts the user's orders in the state `closed`. With one open and one closed order the
    // result is 1, and without orders it is 0.
    countSubmissions(db) {
      const orders = getExamOrders(db, getSeedUser(db, 'unpaidExaminee').userId)
      return orders.filter(({ state }) => state === 'closed').length
    },
    hasNoInput: true,
  },
])
