import { expect, test, vi } from 'vitest'
import { displayClassName, displayScore } from '@/features/programme/display'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'
import { reframeShareTitle } from '@/features/programme/reframe'

/** Short texts that the class programme shows. */

test.each([
  { name: ' 3 ', text: '3班' },
  { name: 0, text: '' },
  { name: undefined, text: '' },
  { name: '向阳班', text: '向阳班' },
])('a class with the name "$name" is shown as "$text"', ({ name, text }) => {
  expect(displayClassName(name)).toBe(text)
})

test.each([
  { score: 92.5, text: '92.5' },
  { score: '85', text: '—' },
  { score: NaN, text: '—' },
])('the score $score is shown as "$text"', ({ score, text }) => {
  expect(displayScore(score)).toBe(text)
})

test.each([
  { title: undefined, sharedTitle: 'roza' },
  { title: 'roza', sharedTitle: 'roza' },
  { title: 'roza：早起', sharedTitle: 'roza：早起' },
  { title: 'rozan', sharedTitle: 'roza｜rozan' },
  { title: ' 早起 ', sharedTitle: 'roza｜早起' },
])('a reframe answer with the title "$title" is shared as "$sharedTitle"', ({ title, sharedTitle }) => {
  expect(reframeShareTitle(title)).toBe(sharedTitle)
})

test('the same encouragement is never shown twice in a row', () => {
  // The last text for homework is also the last one for lessons.
  vi.spyOn(Math, 'random').mockReturnValue(0.999)
  expect(pickCompletionEncouragement('homework')).toBe('🕯️用心学习，慢慢发光')
  expect(pickCompletionEncouragement('course')).toBe('✨又进一步，越来越好')
})
