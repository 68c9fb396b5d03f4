/*
 * Covers a pop-up picture from its choice to the report about it. `choosePopup` picks the next
 * picture from the server's list and the record in storage, `openPopupLink` handles the tap, and
 * the analytics client sends events or queues them. The choice and the queue both keep their state
 * in storage, so it is cleared before each test. The choice also depends on the number of
 * launches, which the tests set by hand.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { relaunch, topPage } from '@/navigation'
import { createPopupAnalytics, type PopupEvent } from '@/pages/index/popup/analytics'
import { POPUP_ANALYTICS_QUEUE_KEY } from '@/pages/index/popup/eventQueue'
import { choosePopup } from '@/pages/index/popup/choosePopup'
import { openPopupLink } from '@/pages/index/popup/openPopupLink'
import { storage } from '@/platform/storage'
import { phonePrompt } from '@/store/gate'
import { setBindTel, startSession } from '@/store/session'

beforeEach(() => localStorage.clear())

describe('the picture that is due', () => {
  const list = (...ids: number[]) => ids.map((id) => ({ id, image: `${id}.png` }))
  // Plays one full showing: choose, mark as shown, return the id. Without the mark, the next call
  // would offer the same picture again. The result is undefined when nothing is due.
  const show = (ids: number[], lost?: Set<number>) => {
    const due = choosePopup(list(...ids), lost)
    due?.markAsShown()
    return due?.popup.id
  }
  const shows = (ids: number[], times: number) => Array.from({ length: times }, () => show(ids))

  // One launch allows one picture, so the second call gives undefined. At three launches two more
  // are owed, 2 and 3. At nine launches nothing is left, because each picture has had its turn
  // today.
  test('is one a launch, each once a day, and those that were missed catch up', () => {
    storage.set('appPopupOpenTimes', 1)
    expect(shows([1, 2, 3], 2)).toEqual([1, undefined])
    storage.set('appPopupOpenTimes', 3)
    expect(shows([1, 2, 3], 3)).toEqual([2, 3, undefined])
    storage.set('appPopupOpenTimes', 9)
    expect(shows([1, 2, 3], 1)).toEqual([undefined])
  })

  test('comes from a list that changes during the day: new ones in turn, withdrawn ones last', () => {
    storage.set('appPopupOpenTimes', 1)
    shows([1, 2], 1)
    storage.set('appPopupOpenTimes', 2)
    expect(shows([4, 1], 1)).toEqual([4])
    // Picture 2 is stored as not shown and picture 1 as shown, while the server now lists only 1.
    // At launch 5 the withdrawn 2 is therefore the only one left to show.
    storage.set('newPopupPicturesList', [...list(2), { id: 1, image: '', isOpen: true }])
    storage.set('appPopupOpenTimes', 5)
    expect(shows([1], 2)).toEqual([2, undefined])
  })

  test('that didn’t load gives way to the next, and comes later', () => {
    storage.set('appPopupOpenTimes', 2)
    // This choice is never marked as shown, so picture 1 keeps its turn. Next, 1 counts as lost
    // and 2 is shown, then 1 follows, and the two launches are used up.
    choosePopup(list(1, 2))
    expect([show([1, 2], new Set([1])), ...shows([1, 2], 2)]).toEqual([2, 1, undefined])
  })

  test('waits for a launch when midnight passes', () => {
    storage.set('appPopupOpenTimes', 4)
    // The record is from an earlier day while four launches are counted, so nothing is due. Once
    // the count is 1 again, picture 1 appears.
    storage.set('homePopupDate', '2020-01-01')
    expect(shows([1], 1)).toEqual([undefined])
    storage.set('appPopupOpenTimes', 1)
    expect(shows([1], 1)).toEqual([1])
  })
})

describe('a tap on the picture', () => {
  const HOME = 'pages/agreement/agreement'
  const PHONE = 'a phone number'
  test.each([
    [
      { jumpUrl: '/pages/home/courseDetail/CourseDetail?courseId=1' },
      'pages/home/courseDetail/CourseDetail',
      { courseId: '1' },
    ],
    [
      { jumpUrl: '/pages/profile/aiShortVideo/Detail?id=3' },
      'pages/profile/aiShortVideo/Detail',
      { id: '3', entryScene: 'popup' },
    ],
    [{ jumpUrl: '/pages/home/live/Live?id=6' }, 'pages/home/wxLive/WxLive', { id: '6' }],
    [{ jumpUrl: '/pages/home/courseDetail/CourseDetail', jumpType: 2 }, 'pages/home/courseDetail/CourseDetail', {}],
    [{ jumpUrl: '/pages/home/live/Live?id=6' }, PHONE, {}],
  ])('with %o leads to %s', async (popup, path, query) => {
    // `PHONE` is a marker in the path column, not a page. That row has the same live link as the
    // third one, so only the missing phone number keeps the user on `HOME`.
    const bound = path !== PHONE
    startSession({ token: 't', userinfo: { userId: 1, telephone: '13800001000' } })
    setBindTel(bound)
    phonePrompt.isShown = false
    await relaunch(HOME)
    await openPopupLink({ id: 1, image: '', ...popup })
    expect([topPage.value!.path, topPage.value!.query, phonePrompt.isShown]).toEqual([
      bound ? path : HOME,
      query,
      !bound,
    ])
  })
})

describe('what the server learns of a picture', () => {
  const queue = () => (storage.get<PopupEvent[]>(POPUP_ANALYTICS_QUEUE_KEY) ?? []).map(({ eventId }) => eventId)
  const client = (report: (event: PopupEvent) => Promise<unknown>) => {
    // Ids are counted per client, which makes them predictable: the display takes id1 and the
    // anonymous id becomes id2.
    let id = 0
    return createPopupAnalytics({ storage, report, createId: () => `id${++id}`, now: () => Date.UTC(2026, 0, 2) })
  }

  test('is each showing and each tap, once', async () => {
    const report = vi.fn(async () => null)
    const { createDisplay, reportShow, reportClick } = client(report)
    // The id is passed as text, yet the event must carry the number 7.
    const display = createDisplay('7')
    // Four calls lead to two reports: the repeated showing is dropped, and without a display there
    // is nothing to report.
    await Promise.all([reportShow(display), reportShow(display), reportClick(display), reportShow(undefined)])
    const event = { popupId: 7, displayId: 'id1', anonymousId: 'id2', clientTime: '2026-01-02T00:00:00.000Z' }
    expect(report.mock.calls).toEqual([
      [{ ...event, eventType: 'SHOW', eventId: 'id1:SHOW' }],
      [{ ...event, eventType: 'CLICK', eventId: 'id1:CLICK' }],
    ])
  })

  // The last column is the number of events left in the queue. The 503 and the 404 differ only in
  // their status, so that decides whether a retry makes sense.
  test.each([
    ['no network', new RequestError(''), 1],
    ['a server in trouble', new RequestError('', 'responseLost', { status: 503 }), 1],
    ['a wrong address', new RequestError('', 'responseLost', { status: 404 }), 0],
    ['a refusal', new RequestError('', 'rejected', { code: 1 }), 0],
  ])('%s: %s events wait', async (_, failure, waiting) => {
    const { createDisplay, reportShow } = client(() => Promise.reject(failure))
    await reportShow(createDisplay(1))
    expect(queue()).toHaveLength(waiting)
  })

  test('arrives later, in order, with the oldest dropped beyond a hundred', async () => {
    let online = false
    const sent: string[] = []
    const { createDisplay, reportShow, flushQueue } = client(async ({ eventId }) => {
      if (!online) throw new RequestError('')
      sent.push(eventId)
    })
    const displays = Array.from({ length: 103 }, (_, n) => createDisplay(n))
    // The reports run one after another, so the queue fills in the order of the displays.
    for (const display of displays) await reportShow(display)
    // Of 103 events the first three are dropped, which leaves exactly 100.
    const last = displays.slice(3).map(({ displayId }) => `${displayId}:SHOW`)
    expect(queue()).toEqual(last)
    online = true
    await flushQueue()
    expect([sent, queue()]).toEqual([last, []])
  })
})
