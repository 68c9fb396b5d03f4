/** The questionnaire that volunteers fill in for every archive entry. */

import { ARCHIVE_QUESTION_TYPE } from '../../src/apis/records/archives'
import type { CodeOf } from '../../src/utils/codes'

export interface Question {
  id: number
  type: CodeOf<typeof ARCHIVE_QUESTION_TYPE>
  text: string
  isRequired: boolean
  /** Missing if the user writes a text or adds files. */
  options?: string[]
}

/**
 * The answers by the ids of their questions. An answer is a text, or a list with commas: the indexes of the selected
 * options, or the URLs of files.
 */
export type Answers = Map<number, string>

export const QUESTION_ID = { STAGE: 1, TOPICS: 2, ADVICE: 3, PICTURES: 4, VIDEO: 5 }

const questions: Question[] = [
  {
    id: QUESTION_ID.STAGE,
    type: ARCHIVE_QUESTION_TYPE.SINGLE,
    text: '孩子现在处于哪个阶段？',
    isRequired: true,
    options: ['还没上幼儿园', '幼儿园', '小学', '初中及以上'],
  },
  {
    id: QUESTION_ID.TOPICS,
    type: ARCHIVE_QUESTION_TYPE.MULTIPLE,
    text: '这次主要聊了哪些方面？',
    isRequired: true,
    options: ['睡眠作息', '饮食营养', '情绪与相处', '学习习惯', '身体与运动'],
  },
  {
    id: QUESTION_ID.ADVICE,
    type: ARCHIVE_QUESTION_TYPE.TEXT,
    text: '家长说了什么，你给了什么建议？',
    isRequired: true,
  },
  {
    id: QUESTION_ID.PICTURES,
    type: ARCHIVE_QUESTION_TYPE.PICTURES,
    text: '相关照片（作息表、餐盘等）',
    isRequired: false,
  },
  { id: QUESTION_ID.VIDEO, type: ARCHIVE_QUESTION_TYPE.VIDEO, text: '相关视频', isRequired: false },
]

export const QUESTIONNAIRE = { id: 1, name: '家庭咨询记录', questions }
