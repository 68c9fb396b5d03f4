/** The texts and numbers on the page of a ticket that the app derives from the server's record. */

import { describe, expect, test } from 'vitest'
import { TRAIN_TYPE } from '@/apis/records/training'
import { countTicketsLeft, formatTicketPrice, getPageTitle } from '@/features/training/detail/ticketFacts'

/**
 * A summit with one price option for each price, and two tickets for each option. The server sends the options of
 * summits as `priceItem`, and those of all other trainings as `ticketList`.
 */
const createSummit = (...prices: number[]) => ({
  trainType: TRAIN_TYPE.SUMMIT,
  price: 1, // Only shown if there are no options.
  priceItem: prices.map((price, id) => ({ id, price, ticketCount: 2 })),
})

describe('the price', () => {
  test.each([
    { ticket: createSummit(100, 80, 80), text: '80-100', expectation: 'the lowest and the highest price of a summit' },
    { ticket: createSummit(80, 80), text: '80', expectation: 'one price if all options cost the same' },
    { ticket: createSummit(), text: '1', expectation: 'the price of the ticket if there are no options' },
    {
      ticket: { ...createSummit(), priceItem: '' as never },
      text: '1',
      expectation: 'the price of the ticket if the server has sent an empty string in place of the options',
    },
    { ticket: { price: 0 }, text: '0', expectation: 'a price of 0' },
    { ticket: {}, text: '', expectation: 'nothing if the price is unknown' },
  ])('the page shows $expectation', ({ ticket, text }) => {
    expect(formatTicketPrice(ticket)).toBe(text)
  })
})

test('the tickets of all price options of a summit are added up', () => {
  expect(countTicketsLeft(createSummit(100, 80, 80))).toBe(2 + 2 + 2)
})

describe('the title of the page', () => {
  const ticketList = [{ id: 1 }] // One price option.
  test.each([
    {
      training: 'a camp with price options, as for a summit',
      ticket: { trainType: TRAIN_TYPE.CAMP, ticketList },
      title: '健康产业峰会',
    },
    {
      training: 'a sojourn, even if the server has sent price options',
      ticket: { trainType: String(TRAIN_TYPE.SOJOURN), ticketList }, // The server may send the type as a string.
      title: '康养旅居',
    },
    { training: 'a camp without price options', ticket: { trainType: TRAIN_TYPE.OTHER_CAMP }, title: '线下实训营' },
    { training: 'a plain training', ticket: { trainType: TRAIN_TYPE.PLAIN }, title: undefined },
  ])('the title is $title for $training', ({ ticket, title }) => {
    expect(getPageTitle(ticket)).toBe(title)
  })
})
