import { describe, expect, it } from 'vitest'
import { drawPicture } from '../../server/core/pictures'
import { drawEmoji, drawIcon } from '../../server/core/pictures/artwork'
import { getQrCodePath } from '../../server/core/pictures/qrCode'
import { topics } from '../../server/core/pictures/topics'
import { emojiRules, emojiByPath, iconRules } from '../../server/core/pictures/words'
import { readQrCode } from '../support/pictures'

const draw = (path: string) => String(drawPicture(path).body)

describe('pictures', () => {
  it('has artwork for every topic, in every number', () => {
    for (const family of ['cover', 'banner', 'photo']) {
      for (const topic of Object.keys(topics)) {
        const three = [1, 2, 3].map((number) => draw(`/static/${family}/${topic}-${number}.png`))
        expect(new Set(three).size, `${family} ${topic}`).toBe(3)
      }
    }
  })

  it('has artwork for every word', () => {
    for (const [, name] of emojiRules) expect(drawEmoji(name, 0, 0, 32)).toContain('<path')
    for (const name of Object.values(emojiByPath)) expect(drawEmoji(name, 0, 0, 32)).toContain('<path')
    for (const [, name] of iconRules) expect(drawIcon(name, 0, 0, 32, 'red')).toContain('<path')
  })

  it('draws something for any path, and the same again', () => {
    for (const path of [
      '/static/',
      '/static/x',
      '/static/constructor/__proto__.png',
      '/static/icon/健康.png',
      '/static/a/b/c-99999999999999999999.jpg',
      '/static/avatar/me.png',
    ]) {
      expect(draw(path), path).toMatch(/^<svg [^]*<(path|circle)[^]*<\/svg>\s*$/)
      expect(draw(path)).not.toMatch(/NaN|undefined/)
      expect(draw(path)).toBe(draw(path))
    }
  })

  it.each(['https://a.example/Pages/X?vId=7&promoteId=1001#top', '你好 🌱'])(
    'makes a code that scans as %s',
    async (text) => {
      const { type, body } = drawPicture(getQrCodePath(text))
      expect([type, await readQrCode(Buffer.from(body))]).toEqual(['image/png', text])
    },
  )

  it('tells near words apart', () => {
    expect(draw('/static/mine/address.png')).not.toBe(draw('/static/mine/addPicture.png'))
    expect(draw('/static/shop/select.png')).not.toBe(draw('/static/growth/nochoose.png'))
    expect(draw('/static/logo.png')).toContain('#109dc9')
  })
})
