/*
 * Pins how versions are compared, and how the result decides what iOS shows. The parts between the
 * dots are compared as numbers, and missing parts count as 0.
 */
import { expect, test } from 'vitest'
import { compareNumericVersions, compareVersions, shouldShowIosHomeConfig } from '@/utils/versions'

/** `compareNumericVersions` returns `undefined` unless both versions consist of numbers and dots. */
test.each([
  { a: '4.4', b: '4.4.0', result: 0, numericResult: 0 },
  { a: '4.10.0', b: '4.9.9', result: 1, numericResult: 1 },
  { a: '4.04', b: '4.4', result: 0, numericResult: 0 },
  { a: '4.4.477', b: '4.4.478', result: -1, numericResult: -1 },
  { a: '', b: '4.4.478', result: -1, numericResult: undefined },
  { a: '4.4.479b', b: '4.4.478', result: 1, numericResult: undefined },
])(
  'the comparison of the versions "$a" and "$b" returns $result, or $numericResult if they must be numeric',
  ({ a, b, result, numericResult }) => {
    // As text, 4.10.0 would come before 4.9.9, because 1 is less than 9.
    expect(compareVersions(a, b)).toBe(result)
    expect(compareNumericVersions(a, b)).toBe(numericResult)
  },
)

test.each([
  { case: 'newer than the published version', publishedVersion: '4.4.477', isShown: false },
  { case: 'the published version', publishedVersion: '4.4.478', isShown: true },
  { case: 'of unknown age, because the published version is empty', publishedVersion: '', isShown: true },
  { case: 'of unknown age, because the published version is missing', publishedVersion: undefined, isShown: true },
])(
  'on iOS, the home configuration is shown if the installed app is $case: $isShown',
  ({ publishedVersion, isShown }) => {
    // The installed version is the first argument. An empty published version needs its own rule:
    // compareVersions ranks it as older, which would hide the configuration.
    expect(shouldShowIosHomeConfig('4.4.478', publishedVersion)).toBe(isShown)
  },
)
