import { describe, expect, test } from 'vitest'
import { TRAIN_TYPE } from '@/apis/records/training'
import { formatEventTime } from '@/features/training/detail/eventTime'
import { countTicketsLeft, formatTicketPrice, getPageTitle } from '@/features/training/detail/ticketFacts'

/** A summit with one price option for each price, and two tickets for each option. */
const createSummit = (...prices: number[]) => ({
  trainType: TRAIN_TYPE.SUMMIT,
  price: 1,
  priceItem: prices.map((price, id) => ({ id, price, ticketCount: 2 })),
})

describe('the price', () => {
  test.each([
    { ticket: createSummit(100, 80, 80), text: '80-100', meaning: 'the range of a summit' },
    { ticket: createSummit(80, 80), text: '80', meaning: 'one price if all options cost the same' },
    { ticket: createSummit(), text: '1', meaning: 'the price of the ticket if there are no options' },
    { ticket: { price: 0 }, text: '0', meaning: 'also a price of 0' },
    { ticket: {}, text: '', meaning: 'nothing without a price' },
  ])('shows $meaning', ({ ticket, text }) => {
    expect(formatTicketPrice(ticket)).toBe(text)
  })
})

test('the tickets of all price options of a summit are added up', () => {
  expect(countTicketsLeft(createSummit(1, 2, 3))).toBe(6)
})

describe('the title of the page', () => {
  const ticketList = [{ id: 1 }]
  test.each([
    { ticket: { trainType: TRAIN_TYPE.CAMP, ticketList }, title: '健康产业峰会' },
    { ticket: { trainType: String(TRAIN_TYPE.SOJOURN), ticketList }, title: '康养旅居' },
    { ticket: { trainType: TRAIN_TYPE.OTHER_CAMP }, title: '线下实训营' },
    { ticket: { trainType: TRAIN_TYPE.PLAIN }, title: undefined },
  ])('is $title for $ticket', ({ ticket, title }) => {
    expect(getPageTitle(ticket)).toBe(title)
  })
})

describe('the time of an event', () => {
  test.each([
    { endTime: '2026-03-01 17:30:00', text: '2026.03.01 09:00 — 17:30' },
    { endTime: '2026-03-03T12:00', text: '2026.03.01 09:00 — 2026.03.03 12:00' },
    { endTime: undefined, text: '2026.03.01 09:00 周日' },
    { endTime: '2026-02-01 09:00', text: '2026.03.01 09:00 周日' },
  ])('is "$text" if it ends at $endTime', ({ endTime, text }) => {
    expect(formatEventTime('2026-03-01 09:00:00', endTime)).toBe(text)
  })

  test.each([undefined, '2026-03-03T12:00'])('is empty without a valid start, if the event ends at %s', (endTime) => {
    expect(formatEventTime('soon', endTime)).toBe('')
  })
})
