import type { Flag } from './common'

/** The volunteer station, and the archives that volunteers keep about the people they advise. */

export interface VolunteerStatus {
  /** 0: no volunteer. */
  status?: number
  name?: string
}

export const SEX_CODE = { UNKNOWN: 0, MALE: 1, FEMALE: 2 } as const

/** What the records of volunteers and consultees have in common. */
export interface PersonRecord {
  name?: string
  sex?: number
  /** Milliseconds, at 00:00 UTC of that day. */
  birthDate?: number
  /** Province, city and county; the last may be empty. */
  code?: Array<number | string | null | undefined>
  codeName?: string[]
  detailedAddress?: string
}

export interface VolunteerProfile extends PersonRecord {
  id?: number
  phone?: string
}

export interface VolunteerListItem {
  id: number
  name?: string
  consultantPhone?: string
  createdAt?: number
  levelName?: string
}

export interface VolunteerList {
  volunteerNumber?: number
  volunteerVOList?: VolunteerListItem[]
}

export interface Consultee extends PersonRecord {
  id?: number
  consultantPhone?: string
}

export interface ConsulteeRow {
  id: number
  name?: string
  phone?: string
  consultantPhone?: string
  archivesNumber?: number
  address?: string
}

export interface ArchiveList {
  /** Counts entries, not rows. */
  archivesNumber?: number
  consultUserInfoList?: ConsulteeRow[]
}

export interface ConsulteeList {
  consultNumber?: number
  consultPersonnelInfoList?: ConsulteeRow[]
}

export interface ArchiveEntryRow {
  id: number
  submitTime?: number
}

export const QUESTION = { SINGLE: 1, MULTIPLE: 2, TEXT: 3, PICTURES: 4, VIDEO: 5 } as const

export interface ArchiveQuestion {
  id: number
  type: number
  issuesTopic?: string
  /** The options of a choice. */
  issuesContent?: string[]
  /** It has to be answered. */
  isFillIn?: Flag
  /** The answer so far: a text, or the places of the chosen options joined by commas. */
  fillInOptionList?: string
}

export interface ArchiveQuestionnaire {
  /** Of a draft, or of the known consultee. */
  consultInfo?: Omit<PersonRecord, 'name'> & { consultId?: number; consultName?: string; consultPhone?: string }
  archivesId?: number
  /** The draft that this continues. */
  archivesContentId?: number
  archivesVOList?: ArchiveQuestion[]
}

export interface ArchiveAnswer {
  id: number
  type: number
  content: string | number
}

export const ENTRY_STATE = { SUBMITTED: 1, DRAFT: 2 } as const
export const CONSULTEE_EXISTS = 2

export interface ArchiveSaved {
  state?: number
  /** The consultee's. */
  id?: number
}

/** Unlike in the questionnaire, `issuesContent` is the answer and `fillInOptionList` a list of them. */
export interface AnsweredQuestion {
  type: number
  issuesTopic?: string
  issuesContent?: string
  fillInOptionList?: string[]
}

export interface ArchiveEntryDetail {
  archivesName?: string
  consultInfo?: { consultName?: string; consultPhone?: string; sex?: number; age?: number; cityName?: string }
  archivesVOList?: AnsweredQuestion[]
}
