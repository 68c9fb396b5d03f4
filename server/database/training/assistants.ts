/** Assistants are members of staff who sell tickets and look after the buyers. The API calls them professors. */

import { PROFESSOR_TYPE } from '../../../src/apis/records/assistants'

interface Assistant {
  id: number
  name: string
  headImg: string
  /** The lists in which users find the assistant. Values of `PROFESSOR_TYPE`. */
  lists: number[]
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

const OTHER_NAMES = [
  '王静',
  '李明珠',
  '张海燕',
  '刘思远',
  '赵一诺',
  '孙雅琴',
  '吴晓东',
  '郑文博',
  '冯丽娜',
  '蒋春梅',
  '沈子涵',
  '韩雪',
  '杨帆',
  '朱婷婷',
  '秦朗',
  '何雨桐',
  '吕佳',
  '施文',
  '曹敏',
  '魏然',
]

/**
 * The first six of `OTHER_NAMES` are also in a second list, alternately that of the teachers and that of the class
 * officers. The others are only in the list for tickets.
 */
function getLists(index: number): number[] {
  if (index >= 6) return [TICKET]
  return index % 2 ? [TICKET, CLASS_OFFICERS] : [TICKET, TEACHER]
}

export const assistants: Assistant[] = [
  ...ASSISTANTS_WITH_ACCOUNT,
  ...OTHER_NAMES.map((name, index) => ({
    id: 9001 + index,
    name,
    headImg: `/static/avatar/${21 + index}.png`,
    lists: getLists(index),
  })),
]

/** Looks after buyers who haven't come through the link of an assistant. */
export const DEFAULT_ASSISTANT_ID = ASSISTANT_ID.LIN_HUI

export const findAssistant = (id: number | string | undefined) =>
  assistants.find((assistant) => assistant.id === Number(id))
