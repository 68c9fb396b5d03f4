import { POST, type Fields } from '@/apis/http'

export const getLiveRecordPlaybackUrl = <T = unknown>(recordFileId: string | number) =>
  POST<T>(`/web/meeting/tencent/detailRecord/4.4.201/${encodeURIComponent(recordFileId)}`)
export const getLivePlaybackTranscription = <T = unknown>(body?: Fields) =>
  POST<T>('/web/meeting/tencent/record/transcripts/4.4.201/details', body)
