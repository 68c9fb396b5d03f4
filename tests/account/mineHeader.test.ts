/** Tests the color and the texts at the top of the "mine" tab. */

import { expect, test } from 'vitest'
import { formatNickname, getCounters, normalizeMineHeaderColor } from '@/pages/mine/header'

/** The tab has this color if the server sends none, or an invalid one. */
const DEFAULT_COLOR = 'rgb(120, 150, 208)'

// Three bare numbers are trimmed and wrapped: ` 30,144,255 ` becomes `rgb(30,144,255)`. A valid
// color stays as it is, even in capitals. Invalid are, for example, four values in `rgb`, a value
// above 255, five hex digits, or an empty place between commas.
test.each([
  { color: '#1E90FF', expected: '#1E90FF' },
  { color: ' 30,144,255 ', expected: 'rgb(30,144,255)' },
  { color: 'RGBA(30,144,255,0.5)', expected: 'RGBA(30,144,255,0.5)' },
  { color: 'rgb(30,144,255,0.5)', expected: DEFAULT_COLOR },
  { color: 'rgb(300,0,0)', expected: DEFAULT_COLOR },
  { color: '#12345', expected: DEFAULT_COLOR },
  { color: '30,,255', expected: DEFAULT_COLOR },
  { color: 'red; background: url(x)', expected: DEFAULT_COLOR },
  { color: undefined, expected: DEFAULT_COLOR },
])("the server's color $color becomes $expected", ({ color, expected }) => {
  expect(normalizeMineHeaderColor(color)).toBe(expected)
})

// Five characters fit; from the sixth on, the dots are added.
test.each([
  { nickname: '一二三四五', expected: '一二三四五' },
  { nickname: '一二三四五六', expected: '一二三四五六...' },
  { nickname: '', expected: 'Velmora用户' },
])('the nickname "$nickname" is shown as $expected', ({ nickname, expected }) => {
  expect(formatNickname(nickname)).toBe(expected)
})

test.each([
  { allTime: '12.5h', values: '12.5', unit: 'h' },
  { allTime: '30m', values: '30', unit: 'm' },
  { allTime: undefined, values: '0', unit: 'h' },
])('the study time $allTime is shown as $values and $unit', ({ allTime, values, unit }) => {
  // The study time must stay the first counter, as it is taken by position. Its last letter
  // becomes the unit: `12.5h` gives `12.5` and `h`.
  const [studyTime] = getCounters({ allTime })
  expect(studyTime).toMatchObject({ values, unit })
})
