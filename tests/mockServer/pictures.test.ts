import { describe, expect, test } from 'vitest'
import { drawPicture } from '../../server/core/pictures'
import { drawEmoji, drawIcon } from '../../server/core/pictures/icons'
import { getQrCodePath } from '../../server/core/pictures/qrCode'
import { emojiRules, iconRules } from '../../server/core/pictures/smallPictures'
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
    '/static/',
    '/static/x',
    '/static/constructor/__proto__.png',
    '/static/icon/健康.png',
    '/static/a/b/c-99999999999999999999.jpg',
    '/static/avatar/me.png',
  ])('draws the same valid picture each time for the unknown path %s', (path) => {
    const picture = draw(path)
    expect(picture).toMatch(/^<svg [^]*<(path|circle)[^]*<\/svg>\s*$/)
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

  test('distinguishes similar names', () => {
    expect(draw('/static/mine/address.png')).not.toBe(draw('/static/mine/addPicture.png'))
    expect(draw('/static/shop/select.png')).not.toBe(draw('/static/growth/nochoose.png'))
  })

  test('sends the logo of the app', () => {
    expect(draw('/static/logo.png')).toContain('#109dc9')
  })
})

test('the icon sets contain everything that the pictures use', () => {
  for (const [, emoji] of emojiRules) expect(drawEmoji(emoji, 0, 0, 32)).toContain('<path')
  for (const [, icon] of iconRules) expect(drawIcon(icon, 0, 0, 32, 'red')).toContain('<path')
  for (const drawSpecialPicture of specialPictures.values()) expect(drawSpecialPicture(1)).toContain('<svg')
})
