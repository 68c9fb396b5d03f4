/*
 * Describes two things that a user can hand in, a mock paper and the cancellation of an unpaid
 * order, as entries of one list. Each entry says where the page is, how to fill it in, which tap
 * sends it and which endpoint that calls. Its `count` then reads from the server's world how often
 * the hand-in has taken effect.
 */
import type { Page } from '@playwright/test'
import { bank } from '../../server/world/exams/bank.ts'
import { candidateOf } from '../../server/world/exams/candidates.ts'
import { World } from '../../server/core/world.ts'
import { orders } from '../../server/world/payment/orders.ts'
import { handIns } from '../support/handInList.ts'
import { anyButton, onTop, tap } from '../support/onScreen.ts'
import { at } from '../training/walking.ts'

/** The first paper of every world. */
const questions = bank(new World()).questions.slice(0, 10)

/**
 * Waits for each question's name before tapping, because the options belong to the question on
 * screen. Only questions with several right answers need "确定".
 */
async function answerAll(on: Page) {
  for (const { name, right } of questions) {
    await onTop(on).getByText(name).waitFor()
    for (const { label } of right) await onTop(on).getByText(`：${label}`).click()
    if (right.length > 1) await tap(on, '确定')
  }
}

export default handIns([
  {
    what: 'a paper',
    address: at('exam/examination?type=1'),
    fill: answerAll,
    send: (on) => tap(on, '提交'),
    call: 'submit/exam/paper',
    // A missing paper or result gives `undefined === 100`, which counts as 0.
    count: (world) => Number(candidateOf(world, 1001).papers.get(1)?.result?.score === 100),
    except: { leaving: 'it asks in words of its own' },
  },
  {
    what: 'the end of an unpaid registration',
    address: at('examRegistration/practicalClass/orderInfo'),
    member: 9,
    fill: (on) => anyButton(on, '取消订单').isEnabled(),
    send: (on) => tap(on, '取消订单'),
    call: 'order/cancel',
    count: (world) =>
      orders(world).filter(({ userId, kind, state }) => userId === 1010 && kind === 'exam' && state === 'closed')
        .length,
    typed: null,
  },
])
