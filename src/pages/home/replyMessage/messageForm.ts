import type { TextSubmission } from '@/composables'

/**
 * What the page needs for either of its two purposes: `useLessonMessage` for a user's message about a lesson, and
 * `useTeacherComment` for a moderator's comment on such a message.
 */
export interface MessageForm {
  submission: TextSubmission
  placeholder: string
  canSaveDraft(): boolean
  saveDraft(): unknown
}

/** After the text was submitted, the page closes with this delay, so that the user can read the toast. */
export const LEAVE_DELAY_MS = 1500
