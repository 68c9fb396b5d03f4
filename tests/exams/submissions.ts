import type { Page } from '@playwright/test'
import { bank } from '../../server/database/exams/bank.ts'
import { candidateOf } from '../../server/database/exams/candidates.ts'
import { Database } from '../../server/core/database.ts'
import { orders } from '../../server/database/payment/orders.ts'
import { submissionList } from '../support/submissionList.ts'
import { getButtonAnywhere, getTopPage, tap } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'

/** The first paper of every world. */
const questions = bank(new Database()).questions.slice(0, 10)

async function answerAll(on: Page) {
  for (const { name, rightOptions } of questions) {
    await getTopPage(on).getByText(name).waitFor()
    for (const { label } of rightOptions) await getTopPage(on).getByText(`：${label}`).click()
    if (rightOptions.length > 1) await tap(on, '确定')
  }
}

export default submissionList([
  {
    title: 'a paper',
    path: profilePage('exam/examination?type=1'),
    fillForm: answerAll,
    submit: (on) => tap(on, '提交'),
    endpoint: 'submit/exam/paper',
    countReceived: (db) => Number(candidateOf(db, 1001).papers.get(1)?.result?.score === 100),
    skippedTests: { leavingPage: 'The page asks with a dialog of its own.' },
  },
  {
    title: 'the end of an unpaid registration',
    path: profilePage('examRegistration/practicalClass/orderInfo'),
    user: 'unpaidExaminee',
    fillForm: (on) => getButtonAnywhere(on, '取消订单').isEnabled(),
    submit: (on) => tap(on, '取消订单'),
    endpoint: 'order/cancel',
    countReceived: (db) =>
      orders(db).filter(({ userId, kind, state }) => userId === 1010 && kind === 'exam' && state === 'closed').length,
    hasNoInput: true,
  },
])
