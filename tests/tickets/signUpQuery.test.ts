import { expect, test } from 'vitest'
import { ACTIVITY_TYPE, INTRO_STATUS } from '@/apis/records/tickets'
import { CLASS_ORDER, parseSignUpQuery } from '@/pages/profile/offlineSignUp/payTypes'
import { QUERY_TYPE } from '@/services/payCodes'

test.each([
  {
    payType: INTRO_STATUS.PAY_DEPOSIT,
    onLine: '',
    expected: {
      label: '订金',
      queryType: QUERY_TYPE.CLASS_DEPOSIT,
      orderType: CLASS_ORDER.DEPOSIT,
      orderActivityType: ACTIVITY_TYPE.PRESALE,
      isPresale: true,
    },
  },
  {
    payType: INTRO_STATUS.PAY_VOUCHER_BALANCE,
    onLine: '',
    expected: {
      label: '尾款',
      queryType: QUERY_TYPE.CLASS_BALANCE,
      orderType: CLASS_ORDER.REGULAR,
      orderActivityType: ACTIVITY_TYPE.PRESALE,
      isPresale: true,
    },
  },
  {
    payType: INTRO_STATUS.BUY_TICKET,
    onLine: '2',
    expected: {
      label: '价格',
      queryType: QUERY_TYPE.CLASS,
      orderType: CLASS_ORDER.REGULAR,
      orderActivityType: ACTIVITY_TYPE.OFFLINE,
      isPresale: false,
    },
  },
  {
    payType: INTRO_STATUS.RETRAIN,
    onLine: '1',
    expected: {
      label: '复训',
      queryType: QUERY_TYPE.CLASS_AGAIN,
      orderType: CLASS_ORDER.RETRAIN,
      orderActivityType: ACTIVITY_TYPE.ONLINE,
      isPresale: false,
    },
  },
])('a sign-up with the pay type $payType and onLine="$onLine" is for $expected.label', (row) => {
  const signUp = parseSignUpQuery({ payType: String(row.payType), onLine: row.onLine })
  expect(signUp).toMatchObject(row.expected)
})

test('a promoter whose id is missing in the link is ignored', () => {
  expect(parseSignUpQuery({ promoteId: 'undefined' }).promoteId).toBe(0)
})
