/** How the sign-up form for a class reads the query of its link. */

import { expect, test } from 'vitest'
import { INTRO_STATUS } from '@/apis/records/classSignUp'
import { ACTIVITY_TYPE } from '@/apis/records/tickets'
import { CLASS_ORDER_TYPE, parseSignUpQuery } from '@/pages/profile/offlineSignUp/signUpQuery'
import { QUERY_TYPE } from '@/services/payCodes'

/**
 * Links to the sign-up form contain the status of the introduction as `payType`. `onLine` is 1 for an online activity
 * and 2 for an offline one. In presale, there is no activity yet.
 */
test.each([
  {
    title: 'a deposit',
    payType: INTRO_STATUS.PAY_DEPOSIT,
    onLine: '',
    expected: {
      paymentKind: { label: '订金', queryType: QUERY_TYPE.CLASS_DEPOSIT, orderType: CLASS_ORDER_TYPE.DEPOSIT },
      orderActivityType: ACTIVITY_TYPE.PRESALE,
      isPresale: true,
    },
  },
  {
    title: 'the rest of the price in presale, after a deposit',
    payType: INTRO_STATUS.PAY_VOUCHER_BALANCE,
    onLine: '',
    expected: {
      paymentKind: { label: '尾款', queryType: QUERY_TYPE.CLASS_BALANCE, orderType: CLASS_ORDER_TYPE.REGULAR },
      orderActivityType: ACTIVITY_TYPE.PRESALE,
      isPresale: true,
    },
  },
  {
    title: 'a ticket at the full price',
    payType: INTRO_STATUS.BUY_TICKET,
    onLine: '2',
    expected: {
      paymentKind: { label: '价格', queryType: QUERY_TYPE.CLASS, orderType: CLASS_ORDER_TYPE.REGULAR },
      orderActivityType: ACTIVITY_TYPE.OFFLINE,
      isPresale: false,
    },
  },
  {
    title: 'a ticket to attend the class again',
    payType: INTRO_STATUS.RETRAIN,
    onLine: '1',
    expected: {
      paymentKind: { label: '复训', queryType: QUERY_TYPE.CLASS_AGAIN, orderType: CLASS_ORDER_TYPE.RETRAIN },
      orderActivityType: ACTIVITY_TYPE.ONLINE,
      isPresale: false,
    },
  },
])('parseSignUpQuery reads the link to the form for $title', ({ payType, onLine, expected }) => {
  expect(parseSignUpQuery({ payType: String(payType), onLine })).toMatchObject(expected)
})

test('the promoter id "undefined", which links without an assistant contain, counts as 0', () => {
  expect(parseSignUpQuery({ promoteId: 'undefined' }).promoterId).toBe(0)
})
