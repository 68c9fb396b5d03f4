import type { Page } from '@playwright/test'
import { bank } from '../../server/database/exams/bank.ts'
import { candidateOf } from '../../server/database/exams/candidates.ts'
import { Database } from '../../server/core/database.ts'
import { orders } from '../../server/database/payment/orders.ts'
import { submissionList } from '../support/submissionList.ts'
import { anyButton, onTop, tap } from '../support/onScreen.ts'
import { at } from '../training/walking.ts'

/** The first paper of every world. */
const questions = bank(new Database()).questions.slice(0, 10)

async function answerAll(on: Page) {
  for (const { name, rightOptions } of questions) {
    await onTop(on).getByText(name).waitFor()
    for (const { label } of rightOptions) await onTop(on).getByText(`：${label}`).click()
    if (rightOptions.length > 1) await tap(on, '确定')
  }
}

export default submissionList([
  {
    what: 'a paper',
    address: at('exam/examination?type=1'),
    fill: answerAll,
    send: (on) => tap(on, '提交'),
    call: 'submit/exam/paper',
    count: (db) => Number(candidateOf(db, 1001).papers.get(1)?.result?.score === 100),
    except: { leaving: 'it asks in words of its own' },
  },
  {
    what: 'the end of an unpaid registration',
    address: at('examRegistration/practicalClass/orderInfo'),
    user: 9,
    fill: (on) => anyButton(on, '取消订单').isEnabled(),
    send: (on) => tap(on, '取消订单'),
    call: 'order/cancel',
    count: (db) =>
      orders(db).filter(({ userId, kind, state }) => userId === 1010 && kind === 'exam' && state === 'closed').length,
    typed: null,
  },
])
