import { afterEach, describe, expect, test, vi } from 'vitest'
import { createAudioPlayer, type AudioEvent } from '@/platform/audio'
import type { NativeBridge } from '@/platform/bridge'

/** How the app tells a phone or a browser to play a recording. */

const TRACK = { src: '/media/1', title: '睡前一小时', artist: '安心入睡', cover: '', startAt: 12 }

describe('in the packaged app', () => {
  afterEach(() => {
    delete window.velmoraBridge
  })

  function createPhone(os: NativeBridge['os']) {
    const phone = { calls: [] as unknown[], sendEvent: (_event: AudioEvent) => {} }
    window.velmoraBridge = {
      os,
      async call(name: string, argument: unknown) {
        phone.calls.push(argument === undefined ? name : { [name]: argument })
      },
      on(_name: string, listener: typeof phone.sendEvent) {
        phone.sendEvent = listener
        return () => {}
      },
    } as never
    return phone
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
      { audioLoad: TRACK },
      { mediaNotification: { musicName: TRACK.title, musicAuthor: TRACK.artist } },
      'audioPlay',
      'audioStop',
      { mediaNotification: null },
    ])
  })

  test('iOS gets no notification', () => {
    const { calls } = createPhone('ios')
    playAndStop()
    expect(calls).toEqual([{ audioLoad: TRACK }, 'audioPlay', 'audioStop'])
  })

  test('the listener receives the events of the phone', () => {
    const phone = createPhone('android')
    const receivedEvents: AudioEvent[] = []
    createAudioPlayer((event) => receivedEvents.push(event))
    phone.sendEvent({ type: 'time', position: 13, duration: 40 })
    expect(receivedEvents).toEqual([{ type: 'time', position: 13, duration: 40 }])
  })
})

describe('in a browser, whose events arrive late', () => {
  const element = Object.assign(new EventTarget(), { paused: false, ended: false, hasAttribute: () => true })

  test.each([
    { event: 'playing', paused: false, reported: ['play'] },
    { event: 'playing', paused: true, reported: [] },
    { event: 'pause', paused: true, reported: ['pause'] },
    { event: 'pause', paused: false, reported: [] },
  ])('"$event" while "paused" is $paused: reports $reported', ({ event, paused, reported }) => {
    vi.stubGlobal('Audio', function createElement() {
      return element
    })
    const receivedTypes: string[] = []
    createAudioPlayer(({ type }) => receivedTypes.push(type))
    element.paused = paused
    element.dispatchEvent(new Event(event))
    expect(receivedTypes).toEqual(reported)
    vi.unstubAllGlobals()
  })
})
