import { computed, shallowRef } from 'vue'
import { required } from '@/apis/http'
import type { TextVerdict } from '@/apis/records/common'
import { usePictures } from '@/components/form/media/useMedia'
import { textToSend } from '@/components/form/text'
import { useAction, useCover } from '@/habits'
import { toast } from '@/platform/feedback'
import { passGate } from '@/store/gate'

export interface Written {
  text: boolean
  pictures: boolean
}

interface PostEditorOptions {
  /** Whether what is there may be sent. */
  enough(has: Written): boolean
  /** Answers whether the post was taken; `imgList` is empty without pictures. */
  send(post: { content: string; imgList: string[] }): Promise<boolean>
  /** Where a published post leads. */
  done(): unknown
  /** Refused words take the text's place until they are tapped, and nothing is sent meanwhile. */
  inPlace?: boolean
  /** See `usePictures`. */
  albumNotice?: string
  /** What the sending is called, where it isn't "发布". */
  verb?: string
  /** Asked after a try that wasn't taken: whether the next one may use the pictures uploaded so far. */
  keepsUploads?(): boolean
}

/** A text with pictures on its way into the circle; `PostEditor` draws it. The page sets `refused`. */
export function usePostEditor(options: PostEditorOptions) {
  const { enough, send, done, inPlace = false, albumNotice, verb = '发布', keepsUploads = () => true } = options
  const cover = useCover()
  const text = shallowRef('')
  const refused = shallowRef<{ text: string; words?: string[] | null }>()
  const pictures = usePictures({ gate: () => passGate(), albumNotice })
  const published = shallowRef(false)

  const has = computed<Written>(() => ({ text: text.value.trim() !== '', pictures: pictures.files.value.length > 0 }))
  const ready = computed(() => enough(has.value) && !(inPlace && refused.value))

  const publish = useAction(async () => {
    if (published.value || !passGate() || !ready.value) return
    const uncover = cover(`${verb}中...`)
    try {
      published.value = await send({ content: textToSend(text.value), imgList: await pictures.upload() })
    } finally {
      uncover()
      if (!published.value && !keepsUploads()) pictures.forgetUploads()
    }
    if (!published.value) return
    toast(`${verb}成功`)
    done()
  })
  const locked = computed(() => publish.running.value || published.value)

  /** For a `send` whose server answers with a verdict: says whether the text was taken, and shows why not. */
  function judge(content: string, verdict: TextVerdict): boolean {
    if (required(verdict?.state)) return true
    refused.value = { text: content, words: verdict.sensitiveWord }
    toast('该内容含有敏感词')
    return false
  }

  return { text, refused, pictures, has, ready, locked, inPlace, verb, publish, judge }
}
export type Editor = ReturnType<typeof usePostEditor>
