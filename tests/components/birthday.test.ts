import { describe, expect, test, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import { toBirthday, toLocalMidnight, toUtcMidnight } from '@/components/form/person/birthday'
import BirthdayPicker from '@/components/form/person/BirthdayPicker.vue'
import { correctDate, getInitialDate } from '@/components/form/person/birthdayWheels'
import { wait } from '@/utils/wait'
import { bindModel, getButton, renderOnPage } from '../support/renderOnPage'

const TODAY = [2025, 6, 15]

/** `correctDate` takes the index of the turned wheel in this list. */
const WHEELS = ['year', 'month', 'day']

// A date in the future becomes today, with one exception: after a turn of the month wheel, only the month is corrected,
// if that is enough.
test.each([
  { turnedWheel: 'day', selected: [2020, 6, 31], corrected: [2020, 6, 30], reason: 'June has 30 days' },
  { turnedWheel: 'day', selected: [2024, 2, 30], corrected: [2024, 2, 29], reason: 'it is a leap year' },
  { turnedWheel: 'year', selected: [2023, 2, 29], corrected: [2023, 2, 28], reason: 'it is not a leap year' },
  { turnedWheel: 'year', selected: [2025, 9, 3], corrected: TODAY, reason: 'the date is in the future' },
  {
    turnedWheel: 'month',
    selected: [2025, 9, 3],
    corrected: [2025, 6, 3],
    reason: 'September is in the future, but June 3 is not',
  },
  { turnedWheel: 'month', selected: [2025, 9, 20], corrected: TODAY, reason: 'June 20 is in the future too' },
  { turnedWheel: 'day', selected: [2025, 6, 16], corrected: TODAY, reason: 'the day is in the future' },
])(
  'after a turn of the $turnedWheel wheel, $selected becomes $corrected, because $reason',
  ({ turnedWheel, selected, corrected }) => {
    expect(correctDate(selected, TODAY, WHEELS.indexOf(turnedWheel))).toEqual(corrected)
  },
)

test('`correctDate` keeps a date that exists', () => {
  expect(correctDate([2020, 5, 31], TODAY, WHEELS.indexOf('day'))).toEqual([2020, 5, 31])
})

test('the wheels start at the birthday, but not in the future', () => {
  expect(getInitialDate('1985-03-07', TODAY)).toEqual([1985, 3, 7])
  expect(getInitialDate('2031-01-01', TODAY)).toEqual(TODAY)
})

test('without a birthday, the wheels start at January 1, 35 years ago, because most users are parents', () => {
  expect(getInitialDate('', TODAY)).toEqual([1990, 1, 1])
})

test('a birthday can be converted to midnight in UTC, and to midnight in the time zone of the phone', () => {
  expect(toUtcMidnight('1970-01-01')).toBe(0)
  expect(toLocalMidnight('1985-03-07')).toBe(new Date(1985, 2, 7).getTime())
})

// The server stores a birthday as midnight in the time zone in which it was entered. `toBirthday` supports the time
// zones from +13:45 to -10:00.
test.each(['+13:45', '+13:00', '+08:00', 'Z', '-05:00', '-10:00'])(
  '`toBirthday` reads a birthday that was entered in the time zone %s',
  (timeZone) => {
    expect(toBirthday(Date.parse(`1988-12-16T00:00:00${timeZone}`))).toBe('1988-12-16')
  },
)

test('`toBirthday` returns an empty string if no birthday is known', () => {
  expect(toBirthday()).toBe('')
})

describe('BirthdayPicker', () => {
  async function tap(buttonName: string) {
    getButton(buttonName).click()
    await wait(5) // The picker moves its wheels with a short delay.
  }
  const getSelectedRows = () =>
    [...document.querySelectorAll('.van-picker-column__item--selected')].map((row) => row.textContent)
  const expectSelectedRows = (rows: string[]) => vi.waitFor(() => expect(getSelectedRows()).toEqual(rows))

  test('a wheel turns back each time it is turned too far', async () => {
    await renderOnPage(() => h(BirthdayPicker, bindModel(ref('1990-06-30'))))
    await tap('1990-06-30') // Opens the picker.
    // The second time, the corrected date is the same as before. The wheel has to turn back all the same.
    for (let turnCount = 1; turnCount <= 2; turnCount++) {
      getButton('31日').click()
      await nextTick()
      expect(getSelectedRows()).toEqual(['1990年', '06月', '31日'])
      await expectSelectedRows(['1990年', '06月', '30日'])
    }
  })

  test('the birthday changes only after a tap on "确定"', async () => {
    const birthday = ref('1990-06-30')
    await renderOnPage(() => h(BirthdayPicker, bindModel(birthday)))
    await tap('1990-06-30') // Opens the picker.
    await tap('02月')
    await expectSelectedRows(['1990年', '02月', '28日'])
    expect(birthday.value).toBe('1990-06-30')
    await tap('确定')
    expect(birthday.value).toBe('1990-02-28')
  })
})
