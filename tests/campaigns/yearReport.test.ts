/** The texts and the rolling counter of the yearly report. */

import { expect, test } from 'vitest'
import type { YearReport } from '@/apis/records/yearReport'
import { REPORT_YEAR } from '@/features/campaigns/yearReport'
import { getCounterDigits } from '@/pages/home/annualReport/counterDigits'
import { getSlides } from '@/pages/home/annualReport/slides'

const MINUTES_PER_DAY = 1440

/** Returns the text of a slide without line breaks. */
function getSlideText(report: YearReport, slideName: string): string {
  const slide = getSlides(report).find(({ name }) => name === slideName)!
  // A paragraph has lines, and a line has parts.
  const parts = slide.paragraphs.flat(2)
  return parts.map((part) => ('text' in part ? part.text : '')).join('')
}

test('the greeting contains the day of the registration, and the years from then to the report', () => {
  const registerTime = new Date(REPORT_YEAR - 2, 2, 5).getTime()
  expect(getSlideText({ registerTime }, 'greeting')).toContain(`已经2年了！${REPORT_YEAR - 2}年3月5日，`)
})

test('the study time is rounded up', () => {
  const report = { learnTime: MINUTES_PER_DAY + 1 } // One minute more than a day, or than 24 hours.
  expect(getSlideText(report, 'studyTime')).toContain('陪伴你2天')
  expect(getSlideText(report, 'lessons')).toContain('25个小时')
})

test('without a repeated course, the slide about lessons ends after the totals', () => {
  expect(getSlideText({}, 'lessons')).toMatch(/篇健康科普$/)
})

test('without medals, the slide about medals has no text', () => {
  expect(getSlideText({}, 'medals')).toBe('')
})

test('larger digits of the counter roll longer', () => {
  // Each digit rolls from 0 through 9 to 0 again, and then on to its value.
  const FULL_ROUND = 11
  const stripLengths = getCounterDigits(5000).map((strip) => strip.length)
  expect(stripLengths).toEqual([FULL_ROUND + 5, FULL_ROUND, FULL_ROUND, FULL_ROUND])
})

test('without a number from the server, the counter ends at a default number', () => {
  const finalDigits = getCounterDigits(0).map((strip) => strip.at(-1))
  expect(finalDigits.join('')).toBe('11723024') // `DEFAULT_USER_COUNT`
})
