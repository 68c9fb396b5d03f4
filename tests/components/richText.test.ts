import { expect, test, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import RichText from '@/components/richText/RichText.vue'
import { sanitizeStyle } from '@/components/richText/sanitizeStyle'
import { renderOnPage } from '../support/renderOnPage'

// All texts are in a `<div>`, because the simulated browser loses the outermost element when it sanitizes HTML.

test('keeps a video if only the signature in its address has changed', async () => {
  const html = ref('<div><video src="https://a.example/lesson(1).mp4?sign=old"></video></div>')
  await renderOnPage(() => h(RichText, { html: html.value }))
  document.querySelector('video')!.id = 'playing'
  html.value = html.value.replace('old', 'new')
  await nextTick()
  expect(document.querySelector('video')!.id).toBe('playing')
})

test('an image in a link without an address can be enlarged', async () => {
  const onImage = vi.fn()
  const src = 'https://a.example/leaf.jpg'
  await renderOnPage(() => h(RichText, { html: `<div><a><img src="${src}"></a></div>`, onImage }))
  document.querySelector('img')!.click()
  expect(onImage).toHaveBeenCalledWith(src, [src])
})

test.each([
  { background: 'rgb(16, 122, 110)', color: 'white' },
  { background: 'none', color: '' },
  { background: 'white', color: '' },
])('white text on the background $background gets the color $color', async ({ background, color }) => {
  const html = `<div><section style="background: ${background}"><p style="color: white">你好</p></section></div>`
  await renderOnPage(() => h(RichText, { html }))
  expect(document.querySelector('p')!.style.color).toBe(color)
})

test.each([
  { style: 'color: red; position: fixed', sanitizedStyle: 'color: red' },
  { style: 'color: red; background: url(javascript:alert(1))', sanitizedStyle: 'color: red' },
  { style: "background: url('https://a.example/leaf;1.png'); color: red", sanitizedStyle: 'color: red' },
  { style: 'width: 50rpx', sanitizedStyle: 'width: 0.5rem' },
])('reduces the style $style to $sanitizedStyle', ({ style, sanitizedStyle }) => {
  expect(sanitizeStyle(style)).toBe(sanitizedStyle)
})
