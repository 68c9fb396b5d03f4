import { GET, POST, type Fields } from '@/apis/http'

export const getReleaseEventEntry = <T = unknown>(body?: Fields) => GET<T>('/vlmr/web/releaseEvent/entry', body)
export const submitReleaseEventQuestionnaire = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/releaseEvent/questionnaire', body)
export const issueReleaseEventTicket = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/releaseEvent/issue', body)
export const remakeReleaseEventTicket = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/releaseEvent/profile', body)
