import type { TextSubmission } from '@/composables'

/**
 * What the page needs for the text that the user writes: `useLessonMessage` returns it for a message about a lesson, and
 * `useModeratorComment` for a moderator's comment on such a message.
 */
export interface MessageForm {
  submission: TextSubmission
  placeholder: string
  /** Whether the "存草稿" (save draft) button can be pressed. */
  canSaveDraft(): boolean
  /** Runs when the user presses that button. */
  saveDraft(): unknown
}
