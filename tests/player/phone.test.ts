/*
 * Checks what `createAudioPlayer` passes on in both directions. With a fake bridge on `window`,
 * the calls to the phone must come in a fixed order, and the phone's events must reach the
 * listener unchanged. With a fake `Audio` element, events that contradict the element's state must
 * be dropped.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { createAudioPlayer, type AudioEvent } from '@/platform/audio'
import type { PhoneBridge } from '@/platform/bridge'

// Otherwise the fake bridge would still be on `window` when the browser test creates its player.
afterEach(() => {
  delete window.velmoraBridge
})

it.each(['android', 'ios'] as const)(
  'the %s app plays through the phone; Android shows a notification as long as there is a sound',
  (os) => {
    const calls: unknown[] = []
    const heard: AudioEvent[] = []
    // Does nothing until the player subscribes through `on`, so an event can be sent only after
    // `createAudioPlayer` has run.
    let tell = (_: AudioEvent) => {}
    window.velmoraBridge = {
      os,
      call: async (name: string, fields: unknown) => {
        calls.push([name, fields])
      },
      on: (_: string, run: typeof tell) => {
        tell = run
        return () => {}
      },
    } as unknown as PhoneBridge
    const audio = createAudioPlayer((news) => heard.push(news))
    const track = { src: '/a', title: '睡前一小时', artist: '安心入睡', cover: '', startAt: 12 }

    audio.load(track)
    audio.play()
    tell({ type: 'time', position: 13, duration: 40 })
    audio.stop()
    const notices =
      os === 'android'
        ? [[['mediaNotification', { musicName: '睡前一小时', musicAuthor: '安心入睡' }]], [['mediaNotification', null]]]
        : [[], []]
    expect(calls).toEqual([
      ['audioLoad', track],
      ...notices[0],
      ['audioPlay', undefined],
      ['audioStop', undefined],
      ...notices[1],
    ])
    expect(heard).toEqual([{ type: 'time', position: 13, duration: 40 }])
  },
)

it("a browser tells late what happened: a sound that was paused meanwhile doesn't count as playing", () => {
  const element = Object.assign(new EventTarget(), { paused: false, ended: false, hasAttribute: () => true })
  const heard: string[] = []
  vi.stubGlobal('Audio', function () {
    return element
  })
  createAudioPlayer(({ type }) => heard.push(type))
  // The first and third events contradict `paused` and are dropped. The second and fourth agree
  // with it and arrive as "pause" and "play".
  for (const [paused, happened] of [
    [true, 'playing'],
    [true, 'pause'],
    [false, 'pause'],
    [false, 'playing'],
  ] as const) {
    element.paused = paused
    element.dispatchEvent(new Event(happened))
  }
  expect(heard).toEqual(['pause', 'play'])
  vi.unstubAllGlobals()
})
