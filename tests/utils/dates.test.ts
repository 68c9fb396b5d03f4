import { afterEach, describe, expect, it, vi } from 'vitest'
import {
  commentTime,
  commentTimeHours,
  farmat,
  formatDuration,
  formatTime,
  formatWallOfFame,
  getAllTime,
  getDate,
  myFormat,
  myFormatComment,
} from '@/utils/dates'

const morning = new Date(2024, 2, 5, 8, 7, 9)
const milliseconds = morning.getTime()
const seconds = milliseconds / 1000

afterEach(() => vi.useRealTimers())

describe('dates', () => {
  it.each([
    [1, '2024-03-05 08:07:09'],
    [2, '2024年03月05日 08:07:09'],
    [3, '08小时07分钟09秒'],
    [4, '08:07'],
    [5, '03月05日 08:07'],
    [6, '2024-03-05 08:07'],
    [7, '2024年03月05日 08:07'],
    [8, '2024-03'],
    [9, '2024.03.05'],
    [10, '2024年03月05日'],
    [11, '2024年03月'],
    [12, '2024-03-05'],
  ])('writes format %i', (format, text) => expect(formatTime(morning, true, format)).toBe(text))

  it.each([seconds, `${seconds}`, seconds + 0.9, milliseconds, `${milliseconds}`, morning, '2024-03-05 08:07:09'])(
    'reads %s in each form',
    (time) => {
      expect([getDate, myFormat, commentTime].map((format) => format(time))).toEqual(
        Array(3).fill('2024-03-05 08:07:09'),
      )
      expect([formatTime(time), farmat(time)]).toEqual(['2024-03-05', '2024-03-05'])
      expect(myFormatComment(time)).toBe('2024年03月05日 08:07:09')
      expect(commentTimeHours(time)).toBe('08:07')
      expect(formatWallOfFame(time)).toBe('2024年3月5日')
    },
  )

  it('takes a bare day as local midnight', () => expect(getDate('2024-03-05')).toBe('2024-03-05 00:00:00'))

  it.each([undefined, null, '', 'soon', 0, '0', -1])('shows nothing for %s', (value) =>
    expect(formatTime(value)).toBe(''),
  )

  it('knows today', () => {
    vi.useFakeTimers({ now: new Date(2024, 9, 1) })
    expect(getAllTime()).toBe('2024-10-01')
  })

  it.each([
    [59, '00:00:59'],
    [3700, '01:01:40'],
    [360000, '100:00:00'],
    [NaN, '00:00:00'],
  ])('writes a length of %d seconds', (length, text) => expect(formatDuration(length)).toBe(text))
})
