/** How the app plays recordings on a phone or in a browser, and which events it gets back. */

import { afterEach, describe, expect, test, vi } from 'vitest'
import { createAudioPlayer, type AudioEvent } from '@/platform/audio'
import { stubNativeBridge } from '../support/nativeBridge'

const TRACK = { src: '/media/1', title: '睡前一小时', artist: '安心入睡', cover: '', startAt: 12 }

describe('in the packaged app', () => {
  function playAndStop() {
    const audio = createAudioPlayer(() => {})
    audio.load(TRACK)
    audio.play()
    audio.stop()
  }

  test('Android shows a notification until the recording stops', () => {
    const { calls } = stubNativeBridge({ os: 'android' })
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
    const { calls } = stubNativeBridge({ os: 'ios' })
    playAndStop()
    expect(calls).toEqual([
      ['audioLoad', TRACK],
      ['audioPlay', undefined],
      ['audioStop', undefined],
    ])
  })

  test('the listener receives the events of the phone', () => {
    const { sendEvent } = stubNativeBridge()
    const receivedEvents: AudioEvent[] = []
    createAudioPlayer((event) => receivedEvents.push(event))
    sendEvent('audio', { type: 'time', position: 13, duration: 40 })
    expect(receivedEvents).toEqual([{ type: 'time', position: 13, duration: 40 }])
  })
})

describe('in a browser', () => {
  afterEach(() => {
    vi.unstubAllGlobals()
  })

  // If the user taps quickly, "playing" may arrive after they have paused again. Such outdated events are ignored.
  test.each([
    { event: 'playing', paused: false, expectedTypes: ['play'] },
    { event: 'playing', paused: true, expectedTypes: [] },
    { event: 'pause', paused: true, expectedTypes: ['pause'] },
    { event: 'pause', paused: false, expectedTypes: [] },
  ])('"$event" while "paused" is $paused sends the events $expectedTypes', ({ event, paused, expectedTypes }) => {
    const hasAttribute = () => true // The app ignores all events while the element has no "src".
    const element = Object.assign(new EventTarget(), { paused, ended: false, hasAttribute })
    // Not an arrow function, since the app calls it with "new".
    vi.stubGlobal('Audio', function FakeAudio() {
      return element
    })
    const receivedTypes: string[] = []
    createAudioPlayer(({ type }) => receivedTypes.push(type))
    element.dispatchEvent(new Event(event))
    expect(receivedTypes).toEqual(expectedTypes)
  })
})
