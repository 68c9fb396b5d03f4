/** Endpoints for health archives, and for the volunteers who write them. */

import { endpoint } from './endpoint'
import type {
  ArchiveEntryDetail,
  ArchiveEntryRow,
  ArchiveList,
  ArchiveQuestionnaire,
  ArchiveSaved,
  Consultee,
  ConsulteeList,
  VolunteerList,
  VolunteerProfile,
  VolunteerStatus,
} from './records/archives'

export const getArchivesList = endpoint<ArchiveList | null>('/vlmr/web/activity/4.0.700/getArchivesList')
export const getConsultPersonnelList = endpoint<ConsulteeList | null>(
  '/vlmr/web/activity/4.0.700/getConsultPersonnelList',
)
export const getConsultContent = endpoint<Consultee | null>('/vlmr/web/activity/4.0.700/getConsultContent')
export const addOrUpdateAddOrUpdateConsult = endpoint('/vlmr/web/activity/4.0.700/addOrUpdateAddOrUpdateConsult')

export const archivesAddOrUpdate = endpoint<ArchiveSaved | null>('/vlmr/web/activity/4.0.700/archivesAddOrUpdate')
export const fillInArchives = endpoint<ArchiveQuestionnaire | null>('/vlmr/web/activity/4.0.700/fillInArchives')
export const getConsultContentInfo = endpoint<ArchiveEntryDetail | null>(
  '/vlmr/web/activity/4.0.700/getConsultContentInfo',
)
export const getConsultArchivesList = endpoint<ArchiveEntryRow[] | null>(
  '/vlmr/web/activity/4.0.700/getConsultArchivesList',
)

export const getVolunteer = endpoint<VolunteerStatus | null>('/vlmr/web/activity/4.0.700/getVolunteer')
export const getVolunteerInfo = endpoint<VolunteerProfile | null>('/vlmr/web/activity/4.0.700/getVolunteerInfo')
export const addOrUpdateVlVolunteerInfo = endpoint('/vlmr/web/activity/4.0.700/addOrUpdateVlVolunteerInfo')
export const getVolunteerList = endpoint<VolunteerList | null>('/vlmr/web/activity/4.0.800/getVolunteerList')
