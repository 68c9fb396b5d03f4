import { computed, type Ref } from 'vue'
import { usePictures } from '@/components/form/media/useMedia'
import { toServerText } from '@/components/form/text'
import {
  detectNewRow,
  type LostResponseCheck,
  useLeaveGuard,
  useLoadingOverlay,
  useRowPrefetch,
  useTextSubmission,
  type TextSubmission,
  type TextSubmissionOptions,
} from '@/composables'
import { toast } from '@/platform/feedback'
import { loadOwnPosts } from '@/services/posts/ownPosts'
import { WRITTEN_PAGE_SIZE } from '@/services/posts/writtenTexts'
import { requireLoginAndPhone } from '@/store/gate'
import { isSameText } from '@/utils/text'

/** What the user has filled in so far. */
export interface PostInputs {
  hasText: boolean
  hasPictures: boolean
}

interface PostEditorOptions<R> extends Pick<
  TextSubmissionOptions<R, string[]>,
  'fetchServerDraft' | 'saveServerDraft' | 'onDraftSaved' | 'onSuccess' | 'isIdempotent' | 'verb'
> {
  /** The name under which the text is stored on the phone, such as `post` or `checkIn:12`. */
  draftName: string
  /** Returns what else the user has selected, such as the forum. The same text with another selection is a new post. */
  getChoices?(): unknown
  /** Returns a message for the user if something is missing. */
  getMissingText(inputs: PostInputs): string | undefined
  /**
   * Finds out whether the post has arrived after its response was lost. By default, the post is looked for among the
   * user's own posts.
   */
  lostResponseCheck?: LostResponseCheck<string, string[]>
  /** Sends the post. The pictures have been uploaded before, and `imgList` contains their addresses. */
  send(post: { content: string; imgList: string[] }, signal: AbortSignal): Promise<R>
  /**
   * Shows rejected words in place of the text field, see `TextBox`. The user has to tap them before submitting again.
   */
  inPlace?: boolean
  /** See `usePictures`. */
  albumDeniedMessage?: string
}

export interface PostEditorState extends TextSubmission {
  pictures: ReturnType<typeof usePictures>
  inputs: Readonly<Ref<PostInputs>>
  /** Nothing is missing, so the post can be submitted. */
  isReady: Readonly<Ref<boolean>>
  inPlace: boolean
  verb: string
  /** Leaves the page. If that would lose pictures, the user is asked first. */
  cancel(): Promise<void>
}

/**
 * The state of a page for writing a post with pictures; `PostEditor` shows it. The text stays on the phone until the
 * server has it.
 */
export function usePostEditor<R = unknown>(options: PostEditorOptions<R>): PostEditorState {
  const {
    draftName,
    getChoices,
    getMissingText,
    lostResponseCheck = detectOwnPost(),
    send,
    onSuccess,
    inPlace = false,
    albumDeniedMessage,
    isIdempotent,
    fetchServerDraft,
    saveServerDraft,
    onDraftSaved,
    verb = '发布',
  } = options
  const showOverlay = useLoadingOverlay()
  const pictures = usePictures({ canAdd: () => requireLoginAndPhone(), albumDeniedMessage })

  const submission: TextSubmission = useTextSubmission<R, string[]>({
    lostResponseCheck,
    isIdempotent,
    fetchServerDraft,
    saveServerDraft,
    onDraftSaved,
    verb,
    lockAfterSuccess: true, // `onSuccess` leaves the page.
    getDraftKey: () => draftName,
    attachments: {
      getSelected: () => [pictures.items.value.map(({ file }) => file?.path), getChoices?.()],
      clear: () => pictures.items.value.forEach(pictures.remove),
    },
    validate,
    // Uploads the pictures first. A second attempt uploads only those that are still missing.
    async send(text, signal) {
      const closeOverlay = showOverlay(`${verb}中...`)
      try {
        const imgList = await pictures.upload(signal)
        return await send({ content: toServerText(text), imgList }, signal)
      } finally {
        closeOverlay()
      }
    },
    onSuccess(text, response) {
      toast(`${verb}成功`)
      return onSuccess(text, response)
    },
  })
  const { text, rejectedText, isLocked } = submission

  const inputs = computed<PostInputs>(() => ({
    hasText: text.value.trim() !== '',
    hasPictures: pictures.items.value.length > 0,
  }))

  /** Returns a message for the user if the post can't be submitted yet. */
  function validate(): string | undefined {
    if (inPlace && rejectedText.value) return '请先修改标出的内容'
    return getMissingText(inputs.value) ?? pictures.notReadyMessage.value
  }
  const isReady = computed(() => !validate())

  const cancel = useLeaveGuard({
    getLossWarning() {
      const { hasText, hasPictures } = inputs.value
      if (!hasPictures || isLocked.value) return false
      return hasText ? '文字会留着，已选的图片不会保留' : '已选的图片不会保留'
    },
  })

  return {
    ...submission,
    pictures,
    inputs,
    isReady,
    inPlace,
    verb,
    cancel,
    submit: requireLoginFirst(submission.submit),
  }
}

/** After a lost response, looks for the new post among the user's own posts. */
function detectOwnPost() {
  const { getRowsBefore, prefetch } = useRowPrefetch(loadOwnPosts)
  void prefetch()
  return detectNewRow({
    getRowsBefore,
    fetchRows: loadOwnPosts,
    pageSize: WRITTEN_PAGE_SIZE,
    key: ({ postId }) => postId,
    matches: ({ postContent }, sentText: string) => isSameText(postContent, sentText),
  })
}

/** Opens the login or the phone prompt instead of submitting, if the user has to do that first. */
function requireLoginFirst(submit: TextSubmission['submit']): TextSubmission['submit'] {
  const submitIfAllowed = async () => {
    if (!requireLoginAndPhone()) return undefined
    return submit()
  }
  return Object.assign(submitIfAllowed, { isRunning: submit.isRunning, unlock: submit.unlock })
}
