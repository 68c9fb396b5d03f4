/*
 * Mounts the rich text component with small pieces of HTML and checks the DOM that results:
 * whether an element survives an update, what a tap emits, and which text color is left. The color
 * cases differ in the background nearest to the text, which decides whether white stays readable.
 */
import { expect, test, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import RichText from '@/components/richText/RichText.vue'
import { renderOnPage } from '../support/renderOnPage'

// All texts are in a `<div>`, because happy-dom loses the outermost element when it sanitizes HTML.

test('a video element stays if only the signature in its URL has changed', async () => {
  const html = ref('<div><video src="https://a.example/lesson(1).mp4?sign=old"></video></div>')
  await renderOnPage(() => h(RichText, { html: html.value }))
  const video = document.querySelector('video')
  html.value = html.value.replace('old', 'new')
  await nextTick()
  // `toBe` compares identity, so a new element with equal attributes would fail. A replaced video
  // would start again from the beginning.
  expect(document.querySelector('video')).toBe(video)
})

test('the component emits `image` for a tapped image, even in a link without an `href`', async () => {
  const onImage = vi.fn()
  const src = 'https://a.example/leaf.jpg'
  await renderOnPage(() => h(RichText, { html: `<div><a><img src="${src}"></a></div>`, onImage }))
  document.querySelector('img')!.click()
  // The second argument is an array, which here holds the single picture of the text.
  expect(onImage).toHaveBeenCalledWith(src, [src])
})

// White text would be invisible on the app's white pages.
test.each([
  {
    behavior: 'keeps white text on a dark background',
    text: '<section style="background: rgb(16, 122, 110)"><p style="color: white">你好</p></section>',
    color: 'white',
  },
  {
    behavior: 'removes the color of white text without a background',
    text: '<section style="background: none"><p style="color: white">你好</p></section>',
    color: '',
  },
  {
    behavior: 'removes the color of white text in a white box, even if the box is in a dark one',
    text: '<div style="background: red"><div style="background: white"><p style="color: white">你好</p></div></div>',
    color: '',
  },
  {
    behavior: 'removes the color of white text in a white table cell',
    text: '<table><tr><td bgcolor="white"><p style="color: white">你好</p></td></tr></table>',
    color: '',
  },
  {
    behavior: 'keeps the color of a highlighted word in white text',
    text: '<section style="color: white">你<p color="red" style="background: yellow">好</p></section>',
    color: 'red',
  },
  {
    behavior: 'keeps a color code without "#", as browsers do in old HTML',
    text: '<p color="ff0000">你好</p>',
    color: '#ff0000',
  },
])('the component $behavior', async ({ text, color }) => {
  await renderOnPage(() => h(RichText, { html: `<div>${text}</div>` }))
  // This reads the paragraph's own inline color, not an inherited one, so an empty string means
  // that the color was removed. In the last two cases the color comes from a `color` attribute,
  // and is expected as an inline style.
  expect(document.querySelector('p')!.style.color).toBe(color)
})
