/**
 * The entry ticket for a launch event (发布会). Users answer a questionnaire before they get one. Field names are the
 * server's.
 */

import type { ItemId } from './common'

export type OptionId = ItemId

export interface EventQuestion {
  id: ItemId
  /** `multiple` if the user can choose several options. With any other value, only one. */
  type?: string
  title?: string
  required?: boolean
  options?: Array<{ id: OptionId; label: string }>
}

export interface EventAnswer {
  questionId: ItemId
  optionIds?: OptionId[]
}

/** The questionnaire and the ticket of the current user. */
export interface LaunchEventTicket {
  questions?: EventQuestion[]
  /** Missing until the user has answered the questionnaire. */
  answers?: EventAnswer[]
  /** The name that the ticket shows. */
  displayName?: string
  /** The portrait that the ticket shows. */
  avatarUrl?: string
  /** Missing until the user has a ticket. */
  ticketNo?: number | string
  /** `ticketNo` as printed on the ticket, such as `001234`. */
  ticketNoText?: string
  /** The edition of the event, as printed on the ticket, such as `第一期`. */
  editionText?: string
  /** The background of the ticket, if the organizers have designed one. */
  ticketTemplateUrl?: string
  /** An example of a ticket, for users who don't have one yet. */
  ticketSampleUrl?: string
  /** The QR code of the assistant, which is printed on the ticket. */
  assistantQrCodeUrl?: string
}

// The platform's name for this type.
export type { LaunchEventTicket as ReleaseEventEntry }
