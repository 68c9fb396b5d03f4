import { PROFESSOR_TYPE } from '../../../src/apis/records/assistants'

/** A member of staff who sells tickets and looks after the buyers. */
interface Assistant {
  id: number
  name: string
  headImg: string
  /** The lists in which users find the assistant, by `PROFESSOR_TYPE`. */
  types: number[]
}

const { TICKET, CADRES, TEACHER } = PROFESSOR_TYPE

/** These assistants have an account in the app, with the same id. */
const ASSISTANTS_WITH_ACCOUNT: Assistant[] = [
  { id: 1001, name: '陆晓雯', headImg: '/static/avatar/16.png', types: [TICKET, CADRES, TEACHER] },
  { id: 1008, name: '林慧', headImg: '/static/avatar/8.png', types: [TICKET, CADRES, TEACHER] },
  { id: 1006, name: '许向阳', headImg: '/static/avatar/6.png', types: [TICKET, CADRES] },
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

/** Only the first few assistants are in more than one list. */
const getTypes = (index: number) => {
  if (index >= 6) return [TICKET]
  return index % 2 ? [TICKET, CADRES] : [TICKET, TEACHER]
}

export const assistants: Assistant[] = [
  ...ASSISTANTS_WITH_ACCOUNT,
  ...OTHER_NAMES.map((name, index) => ({
    id: 9001 + index,
    name,
    headImg: `/static/avatar/${21 + index}.png`,
    types: getTypes(index),
  })),
]

/** Looks after buyers who haven't come through the link of an assistant. */
export const DEFAULT_ASSISTANT_ID = 1008

export const findAssistant = (id: number | string | undefined) =>
  assistants.find((assistant) => assistant.id === Number(id))
