/** How the app tells a phone or a browser to play a recording. */

import { afterEach, describe, expect, test, vi } from 'vitest'
import { createAudioPlayer, type AudioEvent } from '@/platform/audio'
import type { NativeBridge } from '@/platform/bridge'

const TRACK = { src: '/media/1', title: '睡前一小时', artist: '安心入睡', cover: '', startAt: 12 }

describe('in the packaged app', () => {
  afterEach(() => {
    delete window.velmoraBridge
  })

  function createPhone(os: NativeBridge['os']) {
    const calls: Array<[name: string, argument: unknown]> = []
    let notifyApp: (event: AudioEvent) => void = () => {}
    const bridge: NativeBridge = {
      os,
      async call(name, argument) {
        calls.push([name, argument])
      },
      on(name, listener) {
        if (name === 'audio') notifyApp = listener as typeof notifyApp
        return () => {}
      },
    }
    window.velmoraBridge = bridge
    return { calls, sendEvent: (event: AudioEvent) => notifyApp(event) }
  }

  function playAndStop() {
    const audio = createAudioPlayer(() => {})
    audio.load(TRACK)
    audio.play()
    audio.stop()
  }

  test('Android shows a notification until the recording stops', () => {
    const { calls } = createPhone('android')
    playAndStop()
    expect(calls).toEqual([
      ['audioLoad', TRACK],
      ['mediaNotification', { musicName: TRACK.title, musicAuthor: TRACK.artist }],
      ['audioPlay', undefined],
      ['audioStop', undefined],
      ['mediaNotification', null],
    ])
  })

  test('iOS gets no notification', () => {
    const { calls } = createPhone('ios')
    playAndStop()
    expect(calls).toEqual([
      ['audioLoad', TRACK],
      ['audioPlay', undefined],
      ['audioStop', undefined],
    ])
  })

  test('the listener receives the events of the phone', () => {
    const phone = createPhone('android')
    const receivedEvents: AudioEvent[] = []
    createAudioPlayer((event) => receivedEvents.push(event))
    phone.sendEvent({ type: 'time', position: 13, duration: 40 })
    expect(receivedEvents).toEqual([{ type: 'time', position: 13, duration: 40 }])
  })
})

describe('in a browser', () => {
  afterEach(() => {
    vi.unstubAllGlobals()
  })

  // If the user taps quickly, "playing" may arrive after they have paused again. Such outdated events are ignored.
  test.each([
    { event: 'playing', paused: false, reported: ['play'] },
    { event: 'playing', paused: true, reported: [] },
    { event: 'pause', paused: true, reported: ['pause'] },
    { event: 'pause', paused: false, reported: [] },
  ])('"$event" while "paused" is $paused is reported as $reported', ({ event, paused, reported }) => {
    const hasAttribute = () => true // The app ignores all events while the element has no "src".
    const element = Object.assign(new EventTarget(), { paused, ended: false, hasAttribute })
    // Not an arrow function, since the app calls it with "new".
    vi.stubGlobal('Audio', function FakeAudio() {
      return element
    })
    const receivedTypes: string[] = []
    createAudioPlayer(({ type }) => receivedTypes.push(type))
    element.dispatchEvent(new Event(event))
    expect(receivedTypes).toEqual(reported)
  })
})
