import { readFileSync } from 'node:fs'
import { describe, expect, test } from 'vitest'
import { drawPicture } from '../../server/core/pictures'
import { drawEmoji, drawIcon } from '../../server/core/pictures/icons'
import { getQrCodePath } from '../../server/core/pictures/qrCode'
import { drawSmallEmoji, drawSmallPicture, emojiRules, iconRules } from '../../server/core/pictures/smallPictures'
import { specialPictures } from '../../server/core/pictures/specialPictures'
import { topics } from '../../server/core/pictures/topics'
import { readQrCode } from '../support/pictures'

const draw = (path: string) => String(drawPicture(path).body)

describe('drawPicture', () => {
  test.each(['cover', 'banner', 'photo'])('draws different variants of every topic in the folder "%s"', (folder) => {
    for (const topic of Object.keys(topics)) {
      const variants = [1, 2, 3].map((number) => draw(`/static/${folder}/${topic}-${number}.png`))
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
  ])('draws the same valid picture each time for the unknown path %s', (path) => {
    const picture = draw(path)
    expect(picture).toMatch(/^<svg .*<(path|circle).*<\/svg>\s*$/s)
    expect(picture).not.toMatch(/NaN|undefined/)
    expect(draw(path)).toBe(picture)
  })

  test.each(['https://a.example/Pages/X?vId=7&promoteId=1001#top', '你好 🌱'])(
    'creates a QR code that a scanner reads as %s',
    async (text) => {
      const { type, body } = drawPicture(getQrCodePath(text))
      expect(type).toBe('image/png')
      expect(await readQrCode(Buffer.from(body))).toBe(text)
    },
  )

  test('sends the logo of the app', () => {
    expect(draw('/static/logo.png')).toBe(readFileSync('src/assets/logo.svg', 'utf8'))
  })
})

test.each([
  { name: 'address', emoji: 'round-pushpin', otherWord: 'add' },
  { name: 'photo', emoji: 'camera', otherWord: 'hot' },
  { name: 'goods', emoji: 'shopping-bags', otherWord: 'good' },
  { name: 'listen', emoji: 'headphone', otherWord: 'list' },
])('the picture for "$name" isn’t the one for "$otherWord"', ({ name, emoji }) => {
  expect(drawSmallPicture(name)).toBe(drawSmallEmoji(emoji))
})

test('selected and empty checkboxes have different icons', () => {
  expect(drawSmallPicture('select')).not.toBe(drawSmallPicture('nochoose'))
})

// The drawing functions throw an error if the set doesn't contain an emoji or icon.
test('the icon sets contain everything that the pictures use', () => {
  for (const [, emoji] of emojiRules) expect(drawEmoji(emoji, { x: 0, y: 0, size: 32 })).toContain('<path')
  for (const [, icon] of iconRules) expect(drawIcon(icon, { x: 0, y: 0, size: 32, color: 'red' })).toContain('<path')
  for (const drawSpecialPicture of specialPictures.values()) expect(drawSpecialPicture(1)).toContain('<svg')
})
