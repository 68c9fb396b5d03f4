import { expect, test, vi } from 'vitest'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'

test('the text that praises the student is never the same twice in a row', () => {
  // This random number selects the last text. Homework and lessons share that text, so the second call has to avoid it.
  vi.spyOn(Math, 'random').mockReturnValue(0.999)
  expect(pickCompletionEncouragement('homework')).toBe('🕯️用心学习，慢慢发光')
  expect(pickCompletionEncouragement('course')).toBe('✨又进一步，越来越好')
})
