/**
 * Volunteers advise families. They keep an archive (档案) about each person whom they advise, the consultee. After a
 * conversation, the volunteer answers a questionnaire, which becomes an entry in the consultee's archive.
 *
 * Field names are the server's. Times are in ms.
 */

import type { CodeOf } from '@/utils/codes'
import type { Flag } from './common'

/** Whether the current user is a volunteer. */
export interface VolunteerStatus {
  /** 1 for a volunteer, otherwise 0. */
  status?: number
  name?: string
}

/** The sex of volunteers and consultees. Other parts of the server use different numbers. */
export const ARCHIVE_SEX = { UNKNOWN: 0, MALE: 1, FEMALE: 2 } as const

/** What the records of volunteers and consultees have in common. */
export interface PersonRecord {
  name?: string
  sex?: CodeOf<typeof ARCHIVE_SEX>
  /** Midnight in UTC, in ms. */
  birthDate?: number
  /** The codes of province, city and county. The last one may be empty. */
  code?: Array<number | string | null | undefined>
  /** The names of province, city and county. */
  codeName?: string[]
  detailedAddress?: string
}

/** The personal data of the current user, who is a volunteer. */
export interface VolunteerProfile extends PersonRecord {
  id?: number
  phone?: string
}

/** A volunteer whom the current user has invited. */
export interface VolunteerListItem {
  id: number
  name?: string
  /** The volunteer's phone number. */
  consultantPhone?: string
  createdAt?: number
  levelName?: string
}

export interface VolunteerList {
  /** The number of volunteers on all pages of the list. */
  volunteerNumber?: number
  volunteerVOList?: VolunteerListItem[]
}

/** The personal data of a consultee. */
export interface Consultee extends PersonRecord {
  id?: number
  /** Despite its name, the consultee's phone number. */
  consultantPhone?: string
}

/** A consultee in a list. Some endpoints send the phone number as `phone`, others as `consultantPhone`. */
export interface ConsulteeRow {
  id: number
  name?: string
  phone?: string
  consultantPhone?: string
  /** The number of entries in the consultee's archive. */
  archivesNumber?: number
  address?: string
}

/** The consultees who have an archive. */
export interface ArchiveList {
  /** The number of entries in the archives of all consultees. */
  archivesNumber?: number
  consultUserInfoList?: ConsulteeRow[]
}

/** The consultees of the current user. */
export interface ConsulteeList {
  /** The number of consultees on all pages of the list. */
  consultNumber?: number
  consultPersonnelInfoList?: ConsulteeRow[]
}

/** An archive entry in the list on a consultee's page. */
export interface ArchiveEntryRow {
  id: number
  submitTime?: number
}

export const ARCHIVE_QUESTION_TYPE = { SINGLE: 1, MULTIPLE: 2, TEXT: 3, PICTURES: 4, VIDEO: 5 } as const

/** A question of the questionnaire, with the answer that is saved as a draft. */
export interface ArchiveQuestion {
  id: number
  type: CodeOf<typeof ARCHIVE_QUESTION_TYPE>
  /** The text of the question. */
  issuesTopic?: string
  /** The options of a question of type `SINGLE` or `MULTIPLE`. In `AnsweredQuestion`, this is the answer. */
  issuesContent?: string[]
  /** Whether the question is required. */
  isFillIn?: Flag
  /**
   * The saved answer: a text, the indexes of the selected options, such as `0,2`, or the URLs of pictures or a video.
   */
  fillInOptionList?: string
}

/** The consultee whom an entry is about. For a new consultee, the data come from the draft. */
interface EntryConsultee extends Omit<PersonRecord, 'name'> {
  consultId?: number
  consultName?: string
  consultPhone?: string
}

export interface ArchiveQuestionnaire {
  consultInfo?: EntryConsultee
  /** The archive to which the entry will belong. The app sends the id back with the answers. */
  archivesId?: number
  /** The id of the draft, if there is one. The app sends it back, too. */
  archivesContentId?: number
  archivesVOList?: ArchiveQuestion[]
}

/** An answer as the app sends it. */
export interface ArchiveAnswer {
  /** The id of the question. */
  id: number
  /** The type of the question. */
  type: CodeOf<typeof ARCHIVE_QUESTION_TYPE>
  /**
   * The text, the indexes of the selected options, or the URLs of the pictures or the video, with commas between them.
   * A number if it is the index of the option in a `SINGLE` question. Empty if the question isn't answered.
   */
  content: string | number
}

/** Whether an entry is submitted or stays a draft: the field `enable` of the request that saves it. */
export const ENTRY_STATE = { SUBMITTED: 1, DRAFT: 2 } as const

/** The `state` in the response to that request. */
export const SAVE_RESULT = {
  SAVED: 1,
  /** The phone number belongs to a consultee whom the server knows already. The server has saved nothing. */
  CONSULTEE_EXISTS: 2,
} as const

export interface SaveEntryResponse {
  state?: CodeOf<typeof SAVE_RESULT>
  /** The id of the consultee. */
  id?: number
}

/**
 * A question of a submitted entry. Unlike in `ArchiveQuestion`, `issuesContent` is the answer here, and not the
 * options.
 */
export interface AnsweredQuestion {
  type: CodeOf<typeof ARCHIVE_QUESTION_TYPE>
  issuesTopic?: string
  /** The answer to a question of type `SINGLE`, `TEXT` or `VIDEO`: a text, or the URL of the video. */
  issuesContent?: string
  /** The answers to a question of type `MULTIPLE` or `PICTURES`: texts, or the URLs of the pictures. */
  fillInOptionList?: string[]
}

/** A submitted entry. */
export interface ArchiveEntryDetail {
  archivesName?: string
  consultInfo?: {
    consultName?: string
    consultPhone?: string
    sex?: CodeOf<typeof ARCHIVE_SEX>
    age?: number
    cityName?: string
  }
  archivesVOList?: AnsweredQuestion[]
}
