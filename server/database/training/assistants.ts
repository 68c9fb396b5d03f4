/**
 * The mock server's assistants: members of staff who sell tickets and look after the buyers. The API calls them
 * professors.
 */

import { PROFESSOR_TYPE } from '../../../src/apis/records/assistants'
import type { CodeOf } from '../../../src/utils/codes'

interface Assistant {
  id: number
  name: string
  headImg: string
  /** The lists in which users find the assistant. */
  lists: Array<CodeOf<typeof PROFESSOR_TYPE>>
}

const { TICKET, CLASS_OFFICERS, TEACHER } = PROFESSOR_TYPE

/** The assistants who have an account in the app. These are also the ids of their accounts. */
export const ASSISTANT_ID = { LU_XIAOWEN: 1001, LIN_HUI: 1008, XU_XIANGYANG: 1006 } as const

const ASSISTANTS_WITH_ACCOUNT: Assistant[] = [
  {
    id: ASSISTANT_ID.LU_XIAOWEN,
    name: '陆晓雯',
    headImg: '/static/avatar/16.png',
    lists: [TICKET, CLASS_OFFICERS, TEACHER],
  },
  { id: ASSISTANT_ID.LIN_HUI, name: '林慧', headImg: '/static/avatar/8.png', lists: [TICKET, CLASS_OFFICERS, TEACHER] },
  { id: ASSISTANT_ID.XU_XIANGYANG, name: '许向阳', headImg: '/static/avatar/6.png', lists: [TICKET, CLASS_OFFICERS] },
]

/** Their ids and pictures are numbered in this order, so add new assistants at the end. */
const ASSISTANTS_WITHOUT_ACCOUNT: Array<Pick<Assistant, 'name' | 'lists'>> = [
  { name: '王静', lists: [TICKET, TEACHER] },
  { name: '李明珠', lists: [TICKET, CLASS_OFFICERS] },
  { name: '张海燕', lists: [TICKET, TEACHER] },
  { name: '刘思远', lists: [TICKET, CLASS_OFFICERS] },
  { name: '赵一诺', lists: [TICKET, TEACHER] },
  { name: '孙雅琴', lists: [TICKET, CLASS_OFFICERS] },
  { name: '吴晓东', lists: [TICKET] },
  { name: '郑文博', lists: [TICKET] },
  { name: '冯丽娜', lists: [TICKET] },
  { name: '蒋春梅', lists: [TICKET] },
  { name: '沈子涵', lists: [TICKET] },
  { name: '韩雪', lists: [TICKET] },
  { name: '杨帆', lists: [TICKET] },
  { name: '朱婷婷', lists: [TICKET] },
  { name: '秦朗', lists: [TICKET] },
  { name: '何雨桐', lists: [TICKET] },
  { name: '吕佳', lists: [TICKET] },
  { name: '施文', lists: [TICKET] },
  { name: '曹敏', lists: [TICKET] },
  { name: '魏然', lists: [TICKET] },
]

export const assistants: Assistant[] = [
  ...ASSISTANTS_WITH_ACCOUNT,
  ...ASSISTANTS_WITHOUT_ACCOUNT.map(({ name, lists }, index) => ({
    id: 9001 + index,
    name,
    headImg: `/static/avatar/${21 + index}.png`,
    lists,
  })),
]

/** The assistant of buyers who haven't come through the link of another assistant. */
export const DEFAULT_ASSISTANT_ID = ASSISTANT_ID.LIN_HUI

export const findAssistant = (id: number | string | undefined) =>
  assistants.find((assistant) => assistant.id === Number(id))
