import { practiceCertExamGetPaper } from '@/apis/certificate'
import { RequestError, required } from '@/apis/http'
import { EXAM_MODE, PAPER_STATE } from '@/apis/records/exams'
import { push } from '@/navigation'
import { EXAM_PAGE } from './places'

export const MODE_TITLES: Record<number, string | undefined> = {
  [EXAM_MODE.PRACTICE]: '题库练习',
  [EXAM_MODE.MOCK]: '模拟考试',
  [EXAM_MODE.FORMAL]: '正式考试',
}

const isPaper = (mode: number) => mode === EXAM_MODE.MOCK || mode === EXAM_MODE.FORMAL

/** The kind of paper that an address names; a page's load fails on any other. */
export function paperMode(type: string | undefined): number {
  if (!isPaper(Number(type))) throw new RequestError('考试类型不存在')
  return Number(type)
}

/** The way into the question bank or an exam; a finished paper shows its result. `backPage` names the opener. */
export async function openCertExamEntry({ type, backPage }: { type: number | string; backPage: string }) {
  if (Number(type) === EXAM_MODE.PRACTICE) await push(EXAM_PAGE.practice, { type, backPage })
  if (!isPaper(Number(type))) return
  const { state } = required(await practiceCertExamGetPaper({ type }))
  await push(Number(state) === PAPER_STATE.FINISHED ? EXAM_PAGE.result : EXAM_PAGE.paper, { type, backPage })
}
