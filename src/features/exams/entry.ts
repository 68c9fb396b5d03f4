/** How users get from other pages to practice, to the mock exam and to the formal exam. */

import { practiceCertExamGetPaper } from '@/apis/certificate'
import { RequestError, requireData } from '@/apis/http'
import { EXAM_MODE, PAPER_STATE } from '@/apis/records/exams'
import { push, topPage } from '@/navigation'
import { EXAM_PAGE } from './routes'

/** The title of the page for each `EXAM_MODE`. */
export const MODE_TITLES: Record<number, string | undefined> = {
  [EXAM_MODE.PRACTICE]: '题库练习',
  [EXAM_MODE.MOCK]: '模拟考试',
  [EXAM_MODE.FORMAL]: '正式考试',
}

/**
 * Opens practice, the mock exam or the formal exam, or the result if the user has already finished that exam. `type` is
 * one of `EXAM_MODE`. `backPage` is the name of the current page. It is part of the exam pages' addresses, but nothing
 * in the app depends on it.
 */
export async function openCertExamEntry({ type, backPage }: { type: number | string; backPage: string }) {
  const mode = Number(type)
  if (mode === EXAM_MODE.PRACTICE) {
    await push(EXAM_PAGE.practice, { type, backPage })
    return
  }
  if (!hasPaper(mode)) return // There is no exam with this mode.
  const currentPage = topPage.value
  // This only finds out whether the user has finished the exam. The page that opens requests a paper of its own.
  const { state } = requireData(await practiceCertExamGetPaper({ type }))
  const hasUserLeft = topPage.value !== currentPage
  if (hasUserLeft) return
  const isFinished = Number(state) === PAPER_STATE.FINISHED
  await push(isFinished ? EXAM_PAGE.result : EXAM_PAGE.paper, { type, backPage })
}

/** Returns the mode that a page's query contains. Throws an error if there is no mock or formal exam with this mode. */
export function parsePaperMode(type: string | undefined): number {
  const mode = Number(type)
  if (!hasPaper(mode)) throw new RequestError('考试类型不存在')
  return mode
}

/** The mock exam and the formal exam have a paper. Practice has none. */
const hasPaper = (mode: number) => mode === EXAM_MODE.MOCK || mode === EXAM_MODE.FORMAL
