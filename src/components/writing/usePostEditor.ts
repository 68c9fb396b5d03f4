import { computed, type Ref } from 'vue'
import { usePictures } from '@/components/form/media/useMedia'
import { toServerText } from '@/components/form/text'
import {
  createNewRowCheck,
  useAction,
  useLeaveGuard,
  useLoadingOverlay,
  useRowPrefetch,
  useTextSubmission,
  type LostResponseCheck,
  type TextSubmission,
  type TextSubmissionOptions,
} from '@/composables'
import { toast } from '@/platform/feedback'
import { loadOwnPosts } from '@/services/posts/ownPosts'
import { TEXTS_PER_PAGE } from '@/services/posts/publishedTexts'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { isSameText } from '@/utils/text'

/** What the user has filled in so far. */
export interface PostInputs {
  hasText: boolean
  hasPictures: boolean
}

/**
 * The posts that the server had before a submission. If the response is lost, a new post with the same text shows that
 * the submission has arrived.
 */
type EarlierPostKeys = string[]

/** The options that aren't explained here are those of `useTextSubmission`. */
interface PostEditorOptions<Result> extends Pick<
  TextSubmissionOptions<Result, EarlierPostKeys>,
  'fetchServerDraft' | 'saveServerDraft' | 'onDraftSaved' | 'onSuccess' | 'isSafeToResend'
> {
  /** The key under which the text is stored on the phone, such as `post` or `checkIn:12`. */
  draftKey: string
  /** Returns what else the user has selected, such as the forum. The same text with another selection is a new post. */
  getSelection?(): unknown
  /** Returns a message for the user if the text, a picture or a selection is missing. */
  getMissingInputMessage(inputs: PostInputs): string | undefined
  /**
   * Finds out whether the post has arrived after its response was lost. By default, the post is looked for among the
   * user's own posts.
   */
  lostResponseCheck?: LostResponseCheck<string, EarlierPostKeys>
  /** Sends the post. The pictures have been uploaded before. `imgList` is the server's name for their URLs. */
  send(post: { content: string; imgList: string[] }, signal: AbortSignal): Promise<Result>
  /**
   * If true, and the server rejects words, a copy of the text in which they are marked replaces the text field. The
   * user has to tap the copy before submitting again. If not, the words are shown below the text field.
   */
  rejectedInPlace?: boolean
  /** See `usePictures`. */
  albumDeniedMessage?: string
  /** The text of the submit button, such as 发布. It also appears in messages such as 发布成功. */
  verb?: string
}

export interface PostEditorState extends TextSubmission {
  pictures: ReturnType<typeof usePictures>
  inputs: Readonly<Ref<PostInputs>>
  /** Whether nothing is missing, so that the post can be submitted. */
  isReady: Readonly<Ref<boolean>>
  rejectedInPlace: boolean
  verb: string
  /** Leaves the page. If that would lose pictures, the user is asked first. */
  cancel(): Promise<void>
}

/**
 * The state of a page for writing a post with pictures; `PostEditor` shows it. The text stays on the phone until the
 * server has it.
 */
export function usePostEditor<Result = unknown>(options: PostEditorOptions<Result>): PostEditorState {
  const { draftKey, getSelection, getMissingInputMessage, rejectedInPlace = false, verb = '发布' } = options
  const showOverlay = useLoadingOverlay()
  const pictures = usePictures({
    beforePick: () => requireLoginAndPhoneNumber(),
    albumDeniedMessage: options.albumDeniedMessage,
  })

  function removePictures() {
    for (const picture of pictures.items.value) pictures.remove(picture)
  }

  /** Uploads the pictures first. A second attempt uploads only those that are still missing. */
  async function uploadAndSend(text: string, signal: AbortSignal): Promise<Result> {
    const closeOverlay = showOverlay(`${verb}中...`)
    try {
      const imgList = await pictures.upload(signal)
      return await options.send({ content: toServerText(text), imgList }, signal)
    } finally {
      closeOverlay()
    }
  }

  const submission: TextSubmission = useTextSubmission<Result, EarlierPostKeys>({
    fetchServerDraft: options.fetchServerDraft,
    saveServerDraft: options.saveServerDraft,
    onDraftSaved: options.onDraftSaved,
    isSafeToResend: options.isSafeToResend,
    verb,
    lockAfterSuccess: true, // `onSuccess` leaves the page.
    getDraftKey: () => draftKey,
    lostResponseCheck: options.lostResponseCheck ?? createOwnPostCheck(),
    attachments: {
      getSelected: () => [pictures.items.value.map(({ file }) => file?.path), getSelection?.()],
      clear: removePictures,
    },
    validate: () => getProblemMessage(),
    send: uploadAndSend,
    onSuccess(text, response) {
      toast(`${verb}成功`)
      return options.onSuccess(text, response)
    },
  })
  const { text, rejectedText, isLocked } = submission

  const inputs = computed<PostInputs>(() => ({
    hasText: text.value.trim() !== '',
    hasPictures: pictures.items.value.length > 0,
  }))

  /** Returns a message for the user if the post can't be submitted yet. */
  function getProblemMessage(): string | undefined {
    if (rejectedInPlace && rejectedText.value) return '请先修改标出的内容'
    return getMissingInputMessage(inputs.value) ?? pictures.notReadyMessage.value
  }
  const isReady = computed(() => !getProblemMessage())

  const loginAndSubmit = useAction(async () => {
    const mayPost = requireLoginAndPhoneNumber() // If not, this asks the user to log in or to add a phone number.
    return mayPost ? submission.submit() : undefined
  })

  const leavePage = useLeaveGuard({
    getLossWarning() {
      const { hasText, hasPictures } = inputs.value
      // While the post is being submitted, the submission itself asks whether to cancel it.
      if (!hasPictures || isLocked.value) return undefined
      return hasText ? '文字会留着，已选的图片不会保留' : '已选的图片不会保留'
    },
  })

  return {
    ...submission,
    submit: loginAndSubmit,
    cancel: leavePage,
    pictures,
    inputs,
    isReady,
    rejectedInPlace,
    verb,
  }
}

/**
 * Creates a check that looks for the new post among the user's own posts after a lost response. It loads these posts
 * right away, to know later which of them aren't new.
 */
function createOwnPostCheck(): LostResponseCheck<string, EarlierPostKeys> {
  const { getRowsBefore, prefetch } = useRowPrefetch(loadOwnPosts)
  void prefetch()
  return createNewRowCheck({
    getRowsBefore,
    fetchRows: loadOwnPosts,
    pageSize: TEXTS_PER_PAGE,
    getKey: ({ postId }) => postId,
    matches: ({ postContent }, sentText: string) => isSameText(postContent, sentText),
  })
}
