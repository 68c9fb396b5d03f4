import { expect, test } from 'vitest'
import { splitAtRejectedWords } from '@/pages/zarvic/record/rejectedWords'

test('a comment is split at the longest rejected words, regardless of upper and lower case', () => {
  // The asterisk stands for itself, although it has a special meaning in regular expressions.
  const rejectedWords = ['a*', 'a*b', '']
  expect(splitAtRejectedWords('xA*b(', rejectedWords)).toMatchObject([
    { text: 'x', isRejected: false },
    { text: 'A*b', isRejected: true },
    { text: '(', isRejected: false },
  ])
})
