/*
 * Fixes two conversions for mini programs: a path loses its leading slash and gets .html before
 * its query, unless it has that ending, and a version name becomes a number.
 */
import { expect, test } from 'vitest'
import { formatWechatOpenTagPath, getMiniProgramType } from '@/utils/miniProgram'

test.each([
  ['/pages/index/index?id=1', 'pages/index/index.html?id=1'],
  ['pages/a.html', 'pages/a.html'],
  ['', ''],
])('the path "%s" becomes "%s" in the link element of WeChat', (path, convertedPath) => {
  expect(formatWechatOpenTagPath(path)).toBe(convertedPath)
})

test.each([
  ['release', 0],
  ['develop', 1],
  ['trial', 2],
  ['beta', 0], // An unknown version counts as the released one.
])('WeChat’s number for the version "%s" is %d', (version, type) => {
  expect(getMiniProgramType(version)).toBe(type)
})
