/*
 * Checks that names are tidied before they are judged, so that harmless differences in typing
 * cause no error.
 */
import { expect, test } from 'vitest'
import { getNameError, normalizeName } from '@/utils/legalName'

// Spaces between Chinese characters are removed, also wide ones, while Latin words keep one. The
// bullet `•` becomes the middle dot `·`.
test.each([
  { typed: '买买提·艾力汗·阿不都热合曼', normalized: '买买提·艾力汗·阿不都热合曼' },
  { typed: ' Anna  Maria•Smith ', normalized: 'Anna Maria·Smith' },
  { typed: '陈 志　远', normalized: '陈志远' },
])('the name "$typed" is accepted as "$normalized"', ({ typed, normalized }) => {
  expect(normalizeName(typed)).toBe(normalized)
  expect(getNameError(typed)).toBeUndefined()
})

// 31 characters are one too many. `normalizeName` doesn't shorten the name or drop the digit, so
// the user sees what was typed.
test.each([
  { name: '王芳2', error: '姓名只能填写文字、空格和“·”' },
  { name: '王'.repeat(31), error: '姓名最多30个字' },
])('the name "$name" is rejected, and stays unchanged', ({ name, error }) => {
  expect(normalizeName(name)).toBe(name)
  expect(getNameError(name)).toBe(error)
})
