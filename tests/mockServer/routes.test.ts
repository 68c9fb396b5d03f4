// @vitest-environment node
import { expect, test } from 'vitest'
import { createPathPattern } from '../../server/core/routes'

/**
 * Returns what the placeholder matched, or `undefined` if the whole pattern doesn't match.
 */
const matchParam = (endpointPath: string, path: string) => createPathPattern(endpointPath).exec(path)?.[1]

test('{id} in the path of an endpoint stands for exactly one part', () => {
  expect(matchParam('/orders/{id}/payment', '/orders/12/payment')).toBe('12')
  // No part is too few, and `12/items` in the next line is too many, as the placeholder must not
  // match a slash.
  expect(matchParam('/orders/{id}/payment', '/orders/payment')).toBeUndefined()
  expect(matchParam('/orders/{id}/payment', '/orders/12/items/payment')).toBeUndefined()
})

test('* in the path of an endpoint stands for the rest', () => {
  // Unlike `{id}`, it also matches slashes.
  expect(matchParam('/campaign/*', '/campaign/quiz/1')).toBe('quiz/1')
})
