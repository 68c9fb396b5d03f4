/** The student's answers in the final exam: the draft on the phone, and the submission that is made from it. */

import type { ItemId } from '@/apis/records/common'
import type { ExamAnswer } from '@/features/programme/exam'
import { isSameId } from '@/features/programme/values'
import type { ZarvicExamView } from './paper'

/** The answers to an unfinished paper. Phones have stored drafts with these field names, so the names have to stay. */
export interface ExamDraft {
  /** Empty until the student has started. */
  paperVersion: ItemId
  /** The `attemptId` of the latest result when the student started. If there is a newer one, the draft is outdated. */
  after?: ItemId
  /** The index of the question that is shown. Missing until the student has started. */
  index?: number
  /** The ids of the selected options, by the id of their question. */
  chosen: Record<ItemId, ItemId[]>
  /** Set once the student has submitted the paper. From then on, the answers can't be changed. */
  submission?: ExamSubmission
}

/** A finished paper. The server counts each `submissionId` only once, even if it arrives several times. */
export interface ExamSubmission {
  submissionId: string
  paperVersion: ItemId
  /** A list of `ExamAnswer`, as JSON. */
  content: string
}

export const createExamDraft = (): ExamDraft => ({ paperVersion: '', chosen: {} })

export const hasAnswers = ({ chosen }: ExamDraft) => Object.values(chosen).some((optionIds) => optionIds.length > 0)

/**
 * Whether the student can continue a draft with this paper. The paper must have the same version, and still contain all
 * questions that the student has answered, because the server may draw others without changing the version. There must
 * be no newer result.
 */
export function canContinueDraft(draft: ExamDraft, exam: ZarvicExamView): boolean {
  const { paperVersion, after: previousAttemptId, chosen } = draft
  const hasSameVersion = isSameId(paperVersion, exam.paperVersion)
  // Before the first attempt, both ids are missing.
  const isFirstAttempt = previousAttemptId === undefined && exam.result.attemptId === undefined
  const hasNoNewerResult = isFirstAttempt || isSameId(previousAttemptId, exam.result.attemptId)
  const isInPaper = (questionId: string) => exam.questions.some(({ id }) => isSameId(id, questionId))
  return hasSameVersion && hasNoNewerResult && Object.keys(chosen).every(isInPaper)
}

export function createSubmission(paperVersion: ItemId, answers: ExamAnswer[]): ExamSubmission {
  const randomPart = Math.random().toString(36).slice(2, 14) // Without the leading `0.`.
  return {
    submissionId: `exam-${Date.now().toString(36)}-${randomPart}`,
    paperVersion,
    content: JSON.stringify(answers),
  }
}
