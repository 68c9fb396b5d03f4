import type { HomeworkStatus, ZarvicContent } from '@/apis/records/programme'

const WORDS: Record<HomeworkStatus, { label: string; action: string; line: string }> = {
  NOT_SUBMITTED: { label: '待提交', action: '写作业', line: '记录学习后的实践与反思' },
  DRAFT: { label: '草稿已保存', action: '继续填写', line: '草稿已保存，可继续填写' },
  SUBMITTED: { label: '已提交', action: '查看作业', line: '作业已提交' },
  COMMENTED: { label: '已点评', action: '查看点评', line: '教练已点评' },
}

/** How a student's own homework stands, under its lesson and on its meeting's card. */
export const homeworkWords = ({ homeworkStatus = 'NOT_SUBMITTED' }: ZarvicContent) =>
  WORDS[homeworkStatus] ?? WORDS.NOT_SUBMITTED
