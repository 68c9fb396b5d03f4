import type { Flag } from './common'

/** Volunteers, and the archives that they keep about the people whom they advise, the consultees. */

export interface VolunteerStatus {
  /** 0 if the user is not a volunteer. */
  status?: number
  name?: string
}

export const SEX_CODE = { UNKNOWN: 0, MALE: 1, FEMALE: 2 } as const

/** What the records of volunteers and consultees have in common. */
export interface PersonRecord {
  name?: string
  sex?: number
  /** Midnight in UTC, in milliseconds. */
  birthDate?: number
  /** The codes of province, city and county. The last one may be empty. */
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
  /** The number of archives. One consultee may have several. */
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

export const QUESTION_TYPE = { SINGLE: 1, MULTIPLE: 2, TEXT: 3, PICTURES: 4, VIDEO: 5 } as const

export interface ArchiveQuestion {
  id: number
  type: number
  issuesTopic?: string
  /** The options of a choice. */
  issuesContent?: string[]
  /** The question is required. */
  isFillIn?: Flag
  /** The saved answer: a text, or the indexes of the selected options, such as `0,2`. */
  fillInOptionList?: string
}

export interface ArchiveQuestionnaire {
  /** The consultee. For a new one, this is what the draft contains. */
  consultInfo?: Omit<PersonRecord, 'name'> & { consultId?: number; consultName?: string; consultPhone?: string }
  archivesId?: number
  /** The id of the draft. */
  archivesContentId?: number
  archivesVOList?: ArchiveQuestion[]
}

export interface ArchiveAnswer {
  id: number
  type: number
  content: string | number
}

export const ENTRY_STATE = { SUBMITTED: 1, DRAFT: 2 } as const
/** The `state` of a response if the phone number belongs to a known consultee. Then nothing was saved. */
export const CONSULTEE_EXISTS = 2

export interface ArchiveSaved {
  state?: number
  /** The consultee's id. */
  id?: number
}

/** Here `issuesContent` is the answer. If there are several, they are in `fillInOptionList`. */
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
