/** The student's answers to a paper of the final exam, while the student writes it and when it is submitted. */

import type { ItemId } from '@/apis/records/common'
import type { submissionAnswers } from '@/features/programme/exam'
import { isSameId } from '@/features/programme/values'
import type { ZarvicExamView } from './paper'

/** The answers to an unfinished paper. Phones have stored drafts with these field names, so the names have to stay. */
export interface ExamDraft {
  /** Empty until the student has started. */
  paperVersion: ItemId
  /** The id of the latest result when the student started. If there is a newer result, this draft is outdated. */
  after?: ItemId
  /** The index of the question that is shown. Missing until the student has started. */
  index?: number
  /** The ids of the selected options, by the id of their question. */
  chosen: Record<ItemId, ItemId[]>
  /** Set once the student has submitted the paper. From then on, the answers can't be changed. */
  submission?: ExamSubmission
}

/** The answer to one question, as the server expects it. */
export type ExamAnswer = ReturnType<typeof submissionAnswers>[number]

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
 * Whether a draft answers this paper, and no newer result has made it outdated. This also compares the questions,
 * because the server may draw other questions without changing the version.
 */
export function isDraftOfPaper(draft: ExamDraft, exam: ZarvicExamView): boolean {
  const { paperVersion, after: previousAttemptId, chosen } = draft
  const hasSameVersion = isSameId(paperVersion, exam.paperVersion)
  // Before the first attempt, both ids are missing, which counts as the same.
  const hasNoNewerResult = isSameId(previousAttemptId, exam.result.attemptId)
  const isQuestionOfPaper = (id: string) => exam.questions.some((question) => isSameId(question.id, id))
  return hasSameVersion && hasNoNewerResult && Object.keys(chosen).every(isQuestionOfPaper)
}

export function createSubmission(paperVersion: ItemId, answers: ExamAnswer[]): ExamSubmission {
  const randomPart = Math.random().toString(36).slice(2, 14)
  return {
    submissionId: `exam-${Date.now().toString(36)}-${randomPart}`,
    paperVersion,
    content: JSON.stringify(answers),
  }
}
