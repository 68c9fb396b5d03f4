/**
 * Endpoints for health archives, which volunteers keep about other people. The names are the platform's: see
 * `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type {
  ArchiveEntryDetail,
  ArchiveEntryRow,
  ArchiveList,
  ArchiveQuestionnaire,
  SaveEntryResponse,
  Consultee,
  ConsulteeList,
  VolunteerList,
  VolunteerProfile,
  VolunteerStatus,
} from './records/archives'

// Volunteers

/** Whether the user is a volunteer. */
export const getVolunteer = endpoint<VolunteerStatus | null>('/vlmr/web/activity/4.0.700/getVolunteer')
/** The user's own details as a volunteer. */
export const getVolunteerInfo = endpoint<VolunteerProfile | null>('/vlmr/web/activity/4.0.700/getVolunteerInfo')
/** Saves these details. This is also how a user becomes a volunteer. */
export const addOrUpdateVlVolunteerInfo = endpoint('/vlmr/web/activity/4.0.700/addOrUpdateVlVolunteerInfo')
/** The volunteers whom the user has invited. */
export const getVolunteerList = endpoint<VolunteerList | null>('/vlmr/web/activity/4.0.800/getVolunteerList')

// Consultees: the people whom the user keeps an archive about

/** The consultees, with their number. */
export const getConsultPersonnelList = endpoint<ConsulteeList | null>(
  '/vlmr/web/activity/4.0.700/getConsultPersonnelList',
)
/** The same list, with the number of archive entries. */
export const getArchivesList = endpoint<ArchiveList | null>('/vlmr/web/activity/4.0.700/getArchivesList')
/** The details of one consultee. */
export const getConsultContent = endpoint<Consultee | null>('/vlmr/web/activity/4.0.700/getConsultContent')
/** Changes the details of a consultee. */
export const addOrUpdateAddOrUpdateConsult = endpoint('/vlmr/web/activity/4.0.700/addOrUpdateAddOrUpdateConsult')

// Entries

/** The entries about one consultee. */
export const getConsultArchivesList = endpoint<ArchiveEntryRow[] | null>(
  '/vlmr/web/activity/4.0.700/getConsultArchivesList',
)
/** One entry. */
export const getConsultContentInfo = endpoint<ArchiveEntryDetail | null>(
  '/vlmr/web/activity/4.0.700/getConsultContentInfo',
)
/** The questionnaire for a new entry, with the user's draft. */
export const fillInArchives = endpoint<ArchiveQuestionnaire | null>('/vlmr/web/activity/4.0.700/fillInArchives')
/** Submits an entry, or saves it as a draft. */
export const archivesAddOrUpdate = endpoint<SaveEntryResponse | null>('/vlmr/web/activity/4.0.700/archivesAddOrUpdate')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  addOrUpdateAddOrUpdateConsult as saveConsultee,
  addOrUpdateVlVolunteerInfo as saveVolunteer,
  archivesAddOrUpdate as saveArchiveEntry,
}
