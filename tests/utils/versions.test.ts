import { expect, test } from 'vitest'
import { compareNumericVersions, compareVersions, shouldShowIosHomeConfig } from '@/utils/versions'

test.each([
  { a: '4.4', b: '4.4.0', result: 0, numericResult: 0 },
  { a: '4.10.0', b: '4.9.9', result: 1, numericResult: 1 },
  { a: '4.04', b: '4.4', result: 0, numericResult: 0 },
  { a: '4.4.477', b: '4.4.478', result: -1, numericResult: -1 },
  { a: '', b: '4.4.478', result: -1, numericResult: undefined },
  { a: '4.4.479b', b: '4.4.478', result: 1, numericResult: undefined },
])('compares the version "$a" with "$b"', ({ a, b, result, numericResult }) => {
  expect(compareVersions(a, b)).toBe(result)
  expect(compareNumericVersions(a, b)).toBe(numericResult)
})

test.each([
  { case: 'newer than the published version', publishedVersion: '4.4.477', isShown: false },
  { case: 'the published version', publishedVersion: '4.4.478', isShown: true },
  { case: 'of unknown age, because the published version is empty', publishedVersion: '', isShown: true },
  { case: 'of unknown age, because the published version is missing', publishedVersion: undefined, isShown: true },
])('shows the home configuration on iOS if the installed app is $case: $isShown', ({ publishedVersion, isShown }) => {
  expect(shouldShowIosHomeConfig('4.4.478', publishedVersion)).toBe(isShown)
})
