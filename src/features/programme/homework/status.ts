import type { HomeworkStatus, ZarvicContent } from '@/apis/records/programme'

interface HomeworkTexts {
  label: string
  /** The text of the button that opens the homework. */
  action: string
  description: string
}
const TEXTS: Record<HomeworkStatus, HomeworkTexts> = {
  NOT_SUBMITTED: { label: '待提交', action: '写作业', description: '记录学习后的实践与反思' },
  DRAFT: { label: '草稿已保存', action: '继续填写', description: '草稿已保存，可继续填写' },
  SUBMITTED: { label: '已提交', action: '查看作业', description: '作业已提交' },
  COMMENTED: { label: '已点评', action: '查看点评', description: '教练已点评' },
}

/** Describes the status of the student's own homework, below a lesson and on the card of a meeting. */
export const getHomeworkTexts = ({ homeworkStatus = 'NOT_SUBMITTED' }: ZarvicContent) =>
  TEXTS[homeworkStatus] ?? TEXTS.NOT_SUBMITTED
