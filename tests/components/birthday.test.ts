import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { toBirthday, toLocalMidnight, toUtcMidnight } from '@/components/form/person/birthday'
import BirthdayPicker from '@/components/form/person/BirthdayPicker.vue'
import { correctDate, getInitialDate } from '@/components/form/person/birthdayWheels'
import { wait } from '@/utils/wait'
import { bindModel, getButton, renderOnPage } from '../support/renderOnPage'

const TODAY = [2025, 6, 15]
/** Most users are parents, so the wheels open at this age if no birthday is known. */
const DEFAULT_AGE = 35
const [YEAR_WHEEL, MONTH_WHEEL, DAY_WHEEL] = [0, 1, 2]

test.each([
  { reason: 'June has 30 days', selected: [2020, 6, 31], turnedWheel: DAY_WHEEL, corrected: [2020, 6, 30] },
  { reason: 'it is a leap year', selected: [2024, 2, 30], turnedWheel: DAY_WHEEL, corrected: [2024, 2, 29] },
  { reason: 'it is no leap year', selected: [2023, 2, 29], turnedWheel: YEAR_WHEEL, corrected: [2023, 2, 28] },
  { reason: 'the date exists', selected: [2020, 5, 31], turnedWheel: DAY_WHEEL, corrected: [2020, 5, 31] },
  { reason: 'that month is in the future', selected: [2025, 9, 3], turnedWheel: YEAR_WHEEL, corrected: TODAY },
  { reason: 'that month is in the future', selected: [2025, 9, 3], turnedWheel: MONTH_WHEEL, corrected: [2025, 6, 3] },
  { reason: 'that day is in the future', selected: [2025, 9, 20], turnedWheel: MONTH_WHEEL, corrected: TODAY },
  { reason: 'that day is in the future', selected: [2025, 6, 16], turnedWheel: DAY_WHEEL, corrected: TODAY },
])('the wheels move from $selected to $corrected, because $reason', ({ selected, turnedWheel, corrected }) => {
  expect(correctDate(selected, TODAY, turnedWheel)).toEqual(corrected)
})

test.each([
  { birthday: '1985-03-07', initialDate: [1985, 3, 7] },
  { birthday: '', initialDate: [TODAY[0] - DEFAULT_AGE, 1, 1] },
  { birthday: '2031-01-01', initialDate: TODAY },
])('the wheels open at $initialDate for "$birthday"', ({ birthday, initialDate }) => {
  expect(getInitialDate(birthday, TODAY)).toEqual(initialDate)
})

test('converts a birthday to midnight', () => {
  expect(toUtcMidnight('1970-01-01')).toBe(0)
  expect(toLocalMidnight('1985-03-07')).toBe(new Date(1985, 2, 7).getTime())
})

test.each(['+13:45', '+13:00', '+08:00', 'Z', '-05:00', '-10:00'])(
  'shows the same birthday if it was entered in the time zone %s',
  (timeZone) => {
    expect(toBirthday(Date.parse(`1988-12-16T00:00:00${timeZone}`))).toBe('1988-12-16')
  },
)

test('shows nothing if no birthday is known', () => {
  expect(toBirthday()).toBe('')
})

test('the picker corrects a wheel each time it is turned too far, and changes the birthday after "确定" only', async () => {
  const birthday = ref('1990-06-30')
  const getSelectedRows = () =>
    [...document.querySelectorAll('.van-picker-column__item--selected')].map((row) => row.textContent)
  async function tap(buttonName: string) {
    getButton(buttonName).click()
    await wait(5) // The picker moves its wheels with a short delay.
  }

  await renderOnPage(() => h(BirthdayPicker, bindModel(birthday)))
  await tap('1990-06-30')
  await tap('31日')
  await vi.waitFor(() => expect(getSelectedRows()).toEqual(['1990年', '06月', '30日']))
  await tap('31日')
  await vi.waitFor(() => expect(getSelectedRows()).toEqual(['1990年', '06月', '30日']))
  await tap('02月')
  expect(birthday.value).toBe('1990-06-30')
  await tap('确定')
  expect(birthday.value).toBe('1990-02-28')
})
