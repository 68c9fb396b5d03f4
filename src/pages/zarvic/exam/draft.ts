import type { ItemId } from '@/apis/records/common'
import { isSameId } from '@/features/programme/values'
import type { ZarvicExamView } from './paper'

/** The answers to a paper that the student hasn't finished. They are stored on the phone. */
export interface ExamDraft {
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

/** A finished paper. The server counts each `submissionId` only once, even if it arrives several times. */
export interface ExamSubmission {
  submissionId: string
  paperVersion: ItemId
  /** The answers as JSON. */
  content: string
}

export const createExamDraft = (): ExamDraft => ({ paperVersion: '', chosen: {} })

export const hasAnswers = ({ chosen }: ExamDraft) => Object.values(chosen).some((optionIds) => optionIds.length > 0)

/**
 * Whether a draft answers this paper. This also compares the questions, because the server may draw other questions
 * without changing the version.
 */
export function isDraftOfPaper({ paperVersion, after, chosen }: ExamDraft, exam: ZarvicExamView): boolean {
  const hasSameVersion = isSameId(paperVersion, exam.paperVersion) && isSameId(after, exam.result.attemptId)
  const isQuestionOfPaper = (id: string) => exam.questions.some((question) => isSameId(question.id, id))
  return hasSameVersion && Object.keys(chosen).every(isQuestionOfPaper)
}

export function createSubmission(paperVersion: ItemId, answers: unknown[]): ExamSubmission {
  const randomPart = Math.random().toString(36).slice(2, 14)
  return {
    submissionId: `exam-${Date.now().toString(36)}-${randomPart}`,
    paperVersion,
    content: JSON.stringify(answers),
  }
}
