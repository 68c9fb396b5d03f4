/** Tests the pictures that the mock server draws. */

import { readFileSync } from 'node:fs'
import { describe, expect, test } from 'vitest'
import { drawPicture } from '../../server/core/pictures'
import { drawEmoji } from '../../server/core/pictures/icons'
import { getQrCodePath } from '../../server/core/pictures/qrCode'
import { drawSmallPicture, emojiByName, iconsByName } from '../../server/core/pictures/smallPictures'
import { specialPictures } from '../../server/core/pictures/specialPictures'
import { topics } from '../../server/core/pictures/topics'
import { readQrCode } from '../support/pictures'

/**
 * Turns the body into text, so it is only useful for SVG pictures. The QR codes are PNG files and
 * are read from the bytes instead.
 */
const draw = (path: string) => String(drawPicture(path).body)

function expectValidPicture(svg: string) {
  // The flag `s` lets the dots match line breaks, so the SVG may have several lines. At least one
  // path or circle must be in it.
  expect(svg).toMatch(/^<svg .*<(path|circle).*<\/svg>\s*$/s) // It isn't empty.
  // A failed calculation or a missing value would end up as one of these words in the markup,
  // without an error.
  expect(svg).not.toMatch(/NaN|undefined/)
}

describe('drawPicture', () => {
  test.each(['cover', 'banner', 'photo'])('every topic has several different pictures in the folder "%s"', (folder) => {
    for (const topic of Object.keys(topics)) {
      const variants = [1, 2, 3].map((number) => draw(`/static/${folder}/${topic}-${number}.png`))
      // A set drops duplicates, so its size is 3 only if all three drawings differ. The topic is
      // the message of a failure.
      expect(new Set(variants).size, topic).toBe(3)
    }
  })

  test.each([
    '/static/', // no name
    '/static/x', // no folder and no extension
    '/static/constructor/__proto__.png', // inherited names of objects
    '/static/icon/健康.png',
    '/static/a/b/c-99999999999999999999.jpg', // a number that JavaScript can't represent exactly
    '/static/avatar/me.png', // no number
  ])('the unknown path %s always leads to the same placeholder', (path) => {
    const picture = draw(path)
    expectValidPicture(picture)
    // Drawing the same path again must give the same text, so the result can't depend on chance or
    // on earlier calls.
    expect(draw(path)).toBe(picture)
  })

  // The first text has the special characters of a URL, and the second has characters outside of
  // ASCII, one of which takes two UTF-16 units.
  test.each(['https://a.example/Pages/X?vId=7&promoteId=1001#top', '你好 🌱'])(
    'a scanner can read the QR code for %s',
    async (text) => {
      const { type, body } = drawPicture(getQrCodePath(text))
      expect(type).toBe('image/png')
      expect(await readQrCode(Buffer.from(body))).toBe(text)
    },
  )

  test('the logo is that of the app', () => {
    expect(draw('/static/logo.png')).toBe(readFileSync('src/assets/logo.svg', 'utf8'))
  })
})

test.each([
  { path: '/static/cycle/championMedal.png', emoji: '1st-place-medal' },
  { path: '/static/volunteer/file_manage_new.png', emoji: 'card-index-dividers' },
  { path: '/static/icon/ticket-2.png', emoji: 'ticket' },
])('the picture $path shows the emoji "$emoji", however the name is written', ({ path, emoji }) => {
  // The first path element of the emoji serves as its fingerprint. The picture must contain it
  // literally, so the emoji is drawn here with the position and size that give the same text.
  const [, shape] = /(<path [^>]*>)/.exec(drawEmoji(emoji, { x: 0, y: 0, size: 96 }))!
  expect(draw(path)).toContain(shape)
})

test('selected and empty checkboxes have different icons', () => {
  // The two file names differ only by the last letter, so a loose comparison of names could mix
  // them up.
  expect(draw('/static/agreement-choosed.png')).not.toBe(draw('/static/agreement-choose.png'))
})

// The drawing functions throw an error if the icon set doesn't contain an emoji or icon.
test('all pictures in the lists can be drawn', () => {
  // The names come from the lists themselves, so a new entry is tested without a change here.
  for (const name of [...iconsByName.keys(), ...emojiByName.keys()]) {
    expectValidPicture(drawSmallPicture(name)!)
  }
  for (const drawSpecialPicture of specialPictures.values()) expect(drawSpecialPicture(1)).toContain('<svg')
})
