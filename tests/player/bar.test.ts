/*
 * Mounts the audio bar and the collapse logic in small Vue apps, in boxes that are never attached
 * to the document. The tests prepare the shared `player`, act through DOM or page events, and then
 * read the outcome from `player` or from the drawn text. `mount` leaves the unmounting of its app
 * in `end`, which the cleanup calls before it resets the player.
 */
import { createApp, h, nextTick } from 'vue'
import { afterEach, expect, it, vi } from 'vitest'
import AudioBar from '@/components/player/AudioBar.vue'
import { useAutoCollapse } from '@/components/player/useAutoCollapse'
import { createPage, providePage, emitPageEvent, type Page } from '@/navigation/page'
import { resetPlayer } from '@/store/player'
import { createItem, player } from '@/store/player/state'

let end = () => {}
afterEach(() => {
  end()
  resetPlayer()
  vi.useRealTimers()
})
function mount(draw: Parameters<typeof createApp>[0]) {
  const app = createApp(draw)
  const box = document.createElement('div')
  app.mount(box)
  end = () => app.unmount()
  return box
}

it('a slip to the very end of the slider stops three seconds before it; the bar of another item has nothing to drag', async () => {
  player.item = createItem({ id: 5, type: 1 })
  player.duration = 200
  const box = mount({
    render: () =>
      [5, 6].map((id) => h(AudioBar, { id, type: 1, info: { resourceAddress: '/a', resourceDuration: '01:02:05' } })),
  })
  const [slider, other] = box.querySelectorAll('input')
  slider.value = '100'
  slider.dispatchEvent(new Event('change'))
  await nextTick()
  // The end of the slider would be 200 s, so the position becomes 200 - 3 = 197 s, shown as 03:17
  // of 03:20. Item 6 isn't in the player, so its bar shows 00:00 and the duration from its own
  // `info`.
  expect([
    player.position,
    ...[...box.querySelectorAll('.time')].map((time) => time.textContent),
    other.disabled,
  ]).toEqual([197, '03:17/03:20', '00:00/01:02:05', true])
})

const newPage = () => createPage({ path: 'pages/index/Index', query: {} }, {})
const drawPlayer = (page: Page) =>
  mount({
    setup() {
      providePage(page)
      return () =>
        h({
          setup() {
            useAutoCollapse()
            return () => null
          },
        })
    },
  })

it('the mini player makes room while its page is scrolled down, not for what shakes', async () => {
  vi.useFakeTimers()
  player.item = createItem({ id: 5, type: 1 })
  const page = newPage()
  drawPlayer(page)
  const scroll = async (...stops: number[]) => {
    stops.forEach((scrollTop) => void emitPageEvent(page, 'scroll', { scrollTop }))
    await vi.advanceTimersByTimeAsync(100)
    return player.collapsed
  }
  // The calls run one after another, so each scroll is compared with the stop before it: down to
  // 300, back to 300, up to 200, down to 500.
  expect([await scroll(120, 300), await scroll(310, 300), await scroll(200), await scroll(500)]).toEqual([
    true,
    true,
    false,
    true,
  ])
  void emitPageEvent(page, 'show', undefined)
  expect(player.collapsed).toBe(false)
})

it('a mini player that was folded on the page before is there on one that draws it late', () => {
  player.collapsed = true
  const page = newPage()
  // The page is already visible and no `show` event follows, so drawing the player must be enough
  // to expand it.
  page.view.isVisible = true
  drawPlayer(page)
  expect(player.collapsed).toBe(false)
})
