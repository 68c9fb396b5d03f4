/*
 * Checks how `formatRichText` fits HTML to the width of a screen: images get a fixed style, and
 * fixed widths in other styles become limits.
 */
import { expect, test } from 'vitest'
import { formatRichText } from '@/utils/html'

/**
 * Left open, because the other attributes of the image follow.
 */
const IMAGE_WITH_STYLE = '<img style="max-width:100%;height:auto;display:inline-block;margin:10rpx auto;"'

test('formatRichText replaces the size and the style of an image', () => {
  const html = formatRichText(`<IMG src="a.png" WIDTH="600" height='40' style="float:left">`)
  // Removed attributes leave spaces behind, whose number doesn't matter.
  expect(html.replace(/ +/g, ' ')).toBe(`${IMAGE_WITH_STYLE} src="a.png" >`)
})

// Only the property `width` itself is replaced, not names that end with it, such as
// `border-width`. The same words between the tags are text and stay.
test.each([
  ['width:600px;color:red', 'max-width:100%;color:red'],
  ['color:red; width: 600px', 'color:red; max-width:100%'],
  ['max-width:90%;border-width:2px;', 'max-width:90%;border-width:2px;'],
])('formatRichText limits the width in the style "%s", but changes no text', (style, limitedStyle) => {
  expect(formatRichText(`<p style="${style}">width:1px;</p>`)).toBe(`<p style="${limitedStyle}">width:1px;</p>`)
})

test('formatRichText returns an empty string if there is no HTML', () => {
  expect(formatRichText(null)).toBe('')
})
