import { expect, test } from 'vitest'
import { createReframeTitle } from '@/features/programme/reframe'

// Shared titles start with "roza", the name of the exercise. It isn't added to a title that already starts with it.
test.each([
  { title: undefined, sharedTitle: 'roza' },
  { title: 'roza', sharedTitle: 'roza' },
  { title: 'roza：早起', sharedTitle: 'roza：早起' },
  { title: 'rozan', sharedTitle: 'roza｜rozan' },
  { title: ' 早起 ', sharedTitle: 'roza｜早起' },
])('a reframe answer with the title "$title" is shared as "$sharedTitle"', ({ title, sharedTitle }) => {
  expect(createReframeTitle(title)).toBe(sharedTitle)
})
