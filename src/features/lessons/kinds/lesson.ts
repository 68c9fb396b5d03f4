import type { Flag, MaybeId } from '@/apis/records/common'
import type { AssistantFields, DetailRecord, Reading } from '@/apis/records/lessons'
import type { BarInfo } from '@/apis/records/player'
import type { AssistantContact } from '@/components/assistant/Assistant.vue'

export interface Film {
  address?: string
  stream?: string
  poster?: string
}

/** A lesson as its page draws it, whatever its record calls things. What is left out isn't shown. */
export interface Lesson {
  title?: string
  /** Chosen by the editors. */
  featured?: Flag
  picture?: string
  /** In place of the picture. */
  film?: Film
  speaker?: { name?: string; company?: string }
  publisher?: { name?: string; logo?: string; time?: number | string }
  /** The study group that the member may still join, by its QR code. */
  group?: { code: string }
  sound?: BarInfo
  texts: Array<{ heading?: string; html?: string }>
  reading?: Reading[]
  pre?: MaybeId
  next?: MaybeId
  assistant?: AssistantContact
  favorites?: Flag
  /** The member may not write here. */
  black?: Flag
  /** Without words of its own it is shared with the server's settings. */
  words?: { title?: string; content?: string; logo?: string }
}

export function assistantOf(record: AssistantFields): AssistantContact | undefined {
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

export const groupOf = (joined: Flag, code?: string) => (joined || !code ? undefined : { code })

/** The part of a lesson that most records name alike. */
export const commonOf = (record: DetailRecord) => ({
  publisher: { name: record.publisherName, logo: record.publisherLogo, time: record.publishTime },
  group: groupOf(record.userAttention, record.unconcernedImage),
  assistant: assistantOf(record),
  pre: record.pre,
  next: record.next,
  favorites: record.favorites,
  black: record.black,
  words: { title: record.shareTitle, content: record.shareContent, logo: record.shareLogo },
})
