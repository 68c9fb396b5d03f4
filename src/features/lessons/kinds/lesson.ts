import type { Flag, MaybeId } from '@/apis/records/common'
import type { AssistantFields, PublishedLessonRecord, RecommendedItem } from '@/apis/records/lessons'
import type { AudioBarFields } from '@/apis/records/player'
import type { Contact } from '@/components/contact/contact'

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
  /** Whether the editors have chosen the lesson. */
  isFeatured?: Flag
  picture?: string
  /** Shown instead of the picture. */
  video?: LessonVideo
  speaker?: { name?: string; company?: string }
  /** `publishedAt` is in one of the forms that `parseTime` reads. */
  publisher?: { name?: string; logo?: string; publishedAt?: number | string }
  /** A study group that the user can join by its QR code. Missing if the user has joined already. */
  studyGroup?: { qrCode: string }
  /** Often the server's whole record, because it contains these fields. */
  audio?: AudioBarFields
  sections: Array<{ heading?: string; html?: string }>
  recommendedReading?: RecommendedItem[]
  previousId?: MaybeId
  nextId?: MaybeId
  assistant?: Contact
  isFavorite?: Flag
  /** Whether the user is blocked from writing messages about the lesson. */
  isUserBlacklisted?: Flag
  /** How other apps show a shared link to the lesson. By default, as the server's share settings say. */
  sharePreview?: { title?: string; content?: string; logo?: string }
}

/** Converts the fields that most kinds of lessons have in common. */
export const toCommonLessonFields = (record: PublishedLessonRecord) =>
  ({
    publisher: { name: record.publisherName, logo: record.publisherLogo, publishedAt: record.publishTime },
    studyGroup: toStudyGroup({ hasJoined: record.userAttention, qrCode: record.unconcernedImage }),
    assistant: toAssistant(record),
    previousId: record.pre,
    nextId: record.next,
    isFavorite: record.favorites,
    isUserBlacklisted: record.black,
    sharePreview: { title: record.shareTitle, content: record.shareContent, logo: record.shareLogo },
  }) satisfies Partial<Lesson>

export function toStudyGroup({ hasJoined, qrCode }: { hasJoined: Flag; qrCode?: string }): Lesson['studyGroup'] {
  if (hasJoined || !qrCode) return undefined
  return { qrCode }
}

export function toAssistant(record: AssistantFields): Contact | undefined {
  const { recommendTel: tel } = record
  if (!tel) return undefined
  return {
    tel,
    headImg: record.recommendHeadPortrait ?? '',
    name: record.recommendRealName ?? '',
    lockStatus: record.lockStatus ?? undefined,
    qrCodeUrl: record.qrCodeUrl,
  }
}
