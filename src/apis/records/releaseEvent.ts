/**
 * The entry ticket for a release event. Users answer a questionnaire before they get one. Field names are the server's.
 */

import type { ItemId } from './common'

export type OptionId = ItemId

export interface EventQuestion {
  id: ItemId
  /** `multiple` allows several answers. */
  type?: string
  title?: string
  required?: boolean
  options?: Array<{ id: OptionId; label: string }>
}

export interface EventAnswer {
  questionId: ItemId
  optionIds?: OptionId[]
}

export interface ReleaseEventEntry {
  questions?: EventQuestion[]
  /** Missing until the user has answered the questionnaire. */
  answers?: EventAnswer[]
  /** The name that the ticket shows. */
  displayName?: string
  /** The portrait that the ticket shows. */
  avatarUrl?: string
  /** Missing until the user has a ticket. */
  ticketNo?: number | string
  /** The number in the form in which the ticket shows it. */
  ticketNoText?: string
  /** The edition of the event in which the user takes part, as the ticket shows it. */
  editionText?: string
  /** The background of the ticket, if the organizers have designed one. */
  ticketTemplateUrl?: string
  /** An example of a ticket, for users who don't have one yet. */
  ticketSampleUrl?: string
  assistantQrCodeUrl?: string
}
