// The entry ticket for a release event. Users answer a questionnaire before they get one.

export type OptionId = number | string

export interface EventQuestion {
  id: number | string
  /** `multiple` allows several answers. */
  type?: string
  title?: string
  required?: boolean
  options?: Array<{ id: OptionId; label: string }>
}

export interface EventAnswer {
  questionId: EventQuestion['id']
  optionIds?: OptionId[]
}

export interface ReleaseEventEntry {
  questions?: EventQuestion[]
  /** Missing until the user has answered the questionnaire. */
  answers?: EventAnswer[]
  /** The name and the picture that the ticket shows. */
  displayName?: string
  avatarUrl?: string
  /** Missing until the user has a ticket. */
  ticketNo?: number | string
  ticketNoText?: string
  editionText?: string
  /** The background of the ticket, if the organizers have designed one. */
  ticketTemplateUrl?: string
  ticketSampleUrl?: string
  assistantQrCodeUrl?: string
}
