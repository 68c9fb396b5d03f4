import type { Flag, MaybeId } from '@/apis/records/common'
import type { AssistantFields, CommonLessonRecord, RecommendedItem } from '@/apis/records/lessons'
import type { AudioBarFields } from '@/apis/records/player'
import type { AssistantContact } from '@/components/assistant/Assistant.vue'

export interface LessonVideo {
  fileUrl?: string
  /** The same video as an HLS stream. */
  streamUrl?: string
  poster?: string
}

/**
 * A lesson as `LessonDetailPage` shows it. The server's records have different fields for each kind of lesson, and are
 * converted to this. Whatever is missing isn't shown.
 */
export interface Lesson {
  title?: string
  /** The editors have chosen the lesson. */
  isFeatured?: Flag
  picture?: string
  /** Shown instead of the picture. */
  video?: LessonVideo
  speaker?: { name?: string; company?: string }
  publisher?: { name?: string; logo?: string; time?: number | string }
  /** A study group that the user can join by its QR code. */
  studyGroup?: { qrCode: string }
  audio?: AudioBarFields
  texts: Array<{ heading?: string; html?: string }>
  recommendedReading?: RecommendedItem[]
  previousId?: MaybeId
  nextId?: MaybeId
  assistant?: AssistantContact
  isFavorite?: Flag
  /** The user may not write messages about the lesson. */
  isBlacklisted?: Flag
  /** Title, text and picture of a shared link. Without them, the server's share settings are used. */
  shareTexts?: { title?: string; content?: string; logo?: string }
}

/** Converts the fields that have the same names in the records of most lessons. */
export const toCommonFields = (record: CommonLessonRecord) => ({
  publisher: { name: record.publisherName, logo: record.publisherLogo, time: record.publishTime },
  studyGroup: toStudyGroup(record.userAttention, record.unconcernedImage),
  assistant: toAssistant(record),
  previousId: record.pre,
  nextId: record.next,
  isFavorite: record.favorites,
  isBlacklisted: record.black,
  shareTexts: { title: record.shareTitle, content: record.shareContent, logo: record.shareLogo },
})

export const toStudyGroup = (hasJoined: Flag, qrCode?: string) => (hasJoined || !qrCode ? undefined : { qrCode })

export function toAssistant(record: AssistantFields): AssistantContact | undefined {
  const { recommendTel: tel, recommendHeadPortrait = '', recommendRealName = '', lockStatus, qrCodeUrl } = record
  if (!tel) return undefined
  return {
    tel,
    headImg: recommendHeadPortrait,
    name: recommendRealName,
    lockStatus: lockStatus ?? undefined,
    qrCodeUrl,
  }
}
