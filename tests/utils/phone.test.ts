/*
 * Pins how phone numbers are masked, grouped and checked. maskAnyPhoneNumber takes its input as it
 * is, whereas formatPhone reduces it to digits first, and then masks, groups or returns them,
 * depending on its second argument.
 */
import { expect, test } from 'vitest'
import { checkPhoneNumber, formatPhone, maskPhone, maskAnyPhoneNumber } from '@/utils/phone'

// The mobile number shows three digits at the start and four at the end. The other numbers show
// two at each end, so 1234567 hides 7 - 4 = 3. Nine digits fit no grouping and stay together.
test.each([
  { phone: '13812345678', masked: '138****5678', grouped: '138 1234 5678' },
  { phone: '01012345678', masked: '01*******78', grouped: '010 1234-5678' },
  { phone: '1234567', masked: '12***67', grouped: '123-4567' },
  { phone: '12345678', masked: '12****78', grouped: '1234-5678' },
  { phone: '123456789', masked: '12*****89', grouped: '123456789' },
  { phone: '', masked: '', grouped: '' },
])('the phone number "$phone" is masked as "$masked", and grouped as "$grouped"', ({ phone, masked, grouped }) => {
  expect(maskAnyPhoneNumber(phone)).toBe(masked)
  expect(formatPhone(phone, 'format')).toBe(grouped)
})

test('formatPhone ignores everything but digits, and maskAnyPhoneNumber leaves such numbers as they are', () => {
  expect(formatPhone('010-12345678')).toBe('01*******78')
  expect(formatPhone('010-12345678', 'raw')).toBe('01012345678')
  expect(maskAnyPhoneNumber('010-12345678')).toBe('010-12345678')
})

test('maskPhone masks what lies between the first and the last digits', () => {
  const VISIBLE_AT_START = 2
  const VISIBLE_AT_END = 0
  expect(maskPhone('12345', '#', VISIBLE_AT_START, VISIBLE_AT_END)).toBe('12###')
  // By default, seven digits are visible, so nothing is left to mask.
  expect(maskPhone('1234567')).toBe('1234567')
})

// Ten digits get the message about the format, but twelve get the same message as a wrong first
// digit.
test.each([
  { phone: '13812345678', status: true, text: '' },
  { phone: '1381234567', status: false, text: '手机号码格式有误，请重新输入' },
  { phone: '138123456789', status: false, text: '请输入正确的数字' },
  { phone: '23812345678', status: false, text: '请输入正确的数字' },
])('checkPhoneNumber returns the status $status for $phone', ({ phone, status, text }) => {
  expect(checkPhoneNumber(phone)).toEqual({ status, text })
})
