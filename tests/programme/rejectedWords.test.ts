import { expect, test } from 'vitest'
import { splitAtRejectedWords } from '@/pages/zarvic/record/rejectedWords'

test('a comment is split at the longest rejected words, in which special characters have no special meaning', () => {
  expect(splitAtRejectedWords('xA*b(', ['a*', 'a*b', ''])).toMatchObject([
    { text: 'x', isRejected: false },
    { text: 'A*b', isRejected: true },
    { text: '(', isRejected: false },
  ])
})
