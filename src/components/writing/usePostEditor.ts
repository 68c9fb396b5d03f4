import { computed, type Ref } from 'vue'
import { usePictures } from '@/components/form/media/useMedia'
import { textToSend } from '@/components/form/text'
import { earlyRows, newAmong, useCover, useLeaving, useWriter, type Writer, type WriterOptions } from '@/habits'
import { toast } from '@/platform/feedback'
import { ownPosts } from '@/services/posts/own'
import { WRITTEN_PAGE } from '@/services/posts/written'
import { passGate } from '@/store/gate'
import { sameWords } from '@/utils/text'

export interface Written {
  text: boolean
  pictures: boolean
}

type Known = string[] | undefined

interface PostEditorOptions<R> extends Omit<WriterOptions<R, Known>, 'about' | 'beside' | 'send' | 'hindrance'> {
  /** Names the post for the text that stays on the phone: `post`, `checkIn:12`. */
  about: string
  /** What else decides where it goes, such as the forum. */
  choices?(): unknown
  /** What is missing, in words for the member; nothing once it may be sent. */
  lacks(has: Written): string | undefined
  /** `imgList` is empty without pictures. */
  send(post: { content: string; imgList: string[] }, signal: AbortSignal): Promise<R>
  /** Refused words take the text's place until they are tapped, and nothing is sent meanwhile. */
  inPlace?: boolean
  /** See `usePictures`. */
  albumNotice?: string
}

export interface Editor extends Writer {
  pictures: ReturnType<typeof usePictures>
  has: Readonly<Ref<Written>>
  ready: Readonly<Ref<boolean>>
  inPlace: boolean
  verb: string
  /** The way out; it asks where pictures would be lost. */
  cancel(): Promise<void>
}

/**
 * A text with pictures on its way into the circle; `PostEditor` draws it. The text stays on the phone until it is out.
 * After a lost answer it is looked for among the member's own posts; what doesn't go there names its own `arrived`.
 */
export function usePostEditor<R = unknown>(options: PostEditorOptions<R>): Editor {
  const { about, choices, lacks, send, done, inPlace = false, albumNotice, verb = '发布', ...rest } = options
  const cover = useCover()
  const pictures = usePictures({ gate: () => passGate(), albumNotice })
  const posted = earlyRows(ownPosts)
  if (!options.arrived) void posted.look()

  const writer: Writer = useWriter<R, Known>({
    ...newAmong({
      shown: posted.shown,
      fetch: ownPosts,
      size: WRITTEN_PAGE,
      key: ({ postId }) => postId,
      is: ({ postContent }, sent: string) => sameWords(postContent, sent),
    }),
    ...rest,
    verb,
    untilGone: true,
    about: () => about,
    beside: {
      chosen: () => [pictures.places.value.map(({ file }) => file?.path), choices?.()],
      clear: () => pictures.places.value.forEach(pictures.remove),
    },
    hindrance: () => (inPlace && refused.value ? '请先修改标出的内容' : (lacks(has.value) ?? pictures.hindrance.value)),
    async send(text, signal) {
      const uncover = cover(`${verb}中...`)
      try {
        return await send({ content: textToSend(text), imgList: await pictures.upload(signal) }, signal)
      } finally {
        uncover()
      }
    },
    done(text, answer) {
      toast(`${verb}成功`)
      return done(text, answer)
    },
  })
  const { text, refused, locked } = writer

  const has = computed<Written>(() => ({ text: text.value.trim() !== '', pictures: pictures.places.value.length > 0 }))
  const ready = computed(() => !lacks(has.value) && !pictures.hindrance.value && !(inPlace && refused.value))

  const cancel = useLeaving({
    loses: () =>
      has.value.pictures && !locked.value && (has.value.text ? '文字会留着，已选的图片不会保留' : '已选的图片不会保留'),
  })

  return { ...writer, pictures, has, ready, inPlace, verb, cancel, submit: gated(writer.submit) }
}

const gated = (submit: Writer['submit']): Writer['submit'] =>
  Object.assign(async () => (passGate() ? submit() : undefined), { running: submit.running, unlock: submit.unlock })
