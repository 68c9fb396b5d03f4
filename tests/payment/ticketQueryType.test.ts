/** The code with which the app asks the server about the payment for a ticket. It depends on the type of training. */

import { expect, test } from 'vitest'
import { TRAIN_TYPE } from '@/apis/records/training'
import { QUERY_TYPE } from '@/services/purchase'
import { getTicketQueryType } from '@/services/training'

// `trainType` is a string here and a number in the tests below; both forms have to be recognized.
test('without a code of its own, a ticket has that of its type of training', () => {
  expect(getTicketQueryType({ trainType: String(TRAIN_TYPE.SUMMIT) })).toBe(QUERY_TYPE.SUMMIT)
})

test('a code that the ticket contains counts, even if the app does not know it', () => {
  const UNKNOWN_QUERY_TYPE = 30
  // The type alone would give `QUERY_TYPE.SUMMIT`, so getting 30 back proves that the ticket's own
  // code takes precedence.
  const summitTicket = { trainType: TRAIN_TYPE.SUMMIT, paymentBusinessType: UNKNOWN_QUERY_TYPE }
  // The code is passed as a string, but `toBe` doesn't convert, so the result has to equal the
  // constant itself.
  const aiTicket = { trainType: TRAIN_TYPE.AI, paymentBusinessType: String(QUERY_TYPE.AI_TRAINING) }
  expect(getTicketQueryType(summitTicket)).toBe(UNKNOWN_QUERY_TYPE)
  expect(getTicketQueryType(aiTicket)).toBe(QUERY_TYPE.AI_TRAINING)
})

// AI trainings are stricter than the summit above, whose unfamiliar code is accepted.
test('a ticket for an AI training with the code of another type is rejected', () => {
  const ticket = { trainType: TRAIN_TYPE.AI, paymentBusinessType: QUERY_TYPE.CAMP }
  expect(() => getTicketQueryType(ticket)).toThrow('AI短视频支付业务配置缺失或不一致')
})

// With neither a code nor a known type, it throws instead of falling back to a default.
test('a ticket for an unknown type of training is rejected', () => {
  const UNKNOWN_TRAIN_TYPE = 8
  expect(() => getTicketQueryType({ trainType: UNKNOWN_TRAIN_TYPE })).toThrow('无法确认门票支付类型，请重新加载')
})
