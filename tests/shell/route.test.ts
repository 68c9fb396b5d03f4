import { expect, test } from 'vitest'
import { formatRoute, parseRoute } from '@/navigation'

test('query values become strings, which survive formatting and parsing', () => {
  const params = { text: '100% & #1 = 好', list: [1, { b: '?' }], empty: '', missing: undefined, number: 5 }
  const route = parseRoute('pages/x/X', params)
  expect(route.query).toEqual({ text: '100% & #1 = 好', list: '[1,{"b":"?"}]', empty: '', number: '5' })
  expect(parseRoute(formatRoute(route))).toEqual(route)
})

test('links with an invalid query are accepted', () => {
  expect(parseRoute('/pages/x/X?bad=%zz&flag').query).toEqual({ bad: '%zz', flag: '' })
})
