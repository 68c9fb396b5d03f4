/** The long pictures that describe what the app sells: the membership, columns and team columns. */

import { defineEndpoints } from '../core/endpoints'
import { drawIntroduction, type Block } from '../core/pictures/introductions'
import { createSvgResponse } from '../core/pictures/svg'
import { findColumn, membership, platformColumns, type Column } from '../database/lessons/columns'
import { getExpert, type Expert } from '../database/lessons/experts'
import { findTeamColumn } from '../database/team/columns'
import type { TeamColumn } from '../database/team/columnSeeds'

/** Matches the start of list items in Markdown, such as "- " and "1. ". */
const LIST_ITEM_START = /^(- |\d+\. )/

/**
 * Turns one line into one block: "## 你好" becomes the heading "你好", and "1. 你好" becomes a block
 * with the single point "你好". Other Markdown, such as "### ", stays in the text with its marks.
 */
function parseMarkdownLine(line: string): Block {
  if (line.startsWith('## ')) return { heading: line.slice('## '.length) }
  if (LIST_ITEM_START.test(line)) return { points: [line.replace(LIST_ITEM_START, '')] }
  return { text: line } // An empty line becomes a gap.
}

const createMembershipIntroduction = (): Block[] => [
  { hero: '/static/cover/family-1.png', title: membership.name, subtitle: '一次加入，终身陪伴全家学习' },
  { heading: '加入以后，这些专栏都能学' },
  ...platformColumns.map(({ cover, name, subtitle }) => ({ picture: cover, title: name, description: subtitle })),
  { heading: '每天十分钟就够' },
  {
    points: [
      '音频、视频和图文，做饭、坐车时都能听',
      '学完写一写家里的变化，老师会来看',
      '新课上线，会员直接学，不用再买',
    ],
  },
  { heading: '放心加入' },
  {
    points: [
      '付款前会再次确认金额，健康豆可以抵扣',
      '加入后有专属助教，有问题随时问',
      '已经买过专栏？七天内补差价就能升级',
    ],
  },
]

const createExpertBlock = ({ avatar, name, job, motto }: Expert): Block => ({
  picture: avatar,
  title: `${name} · ${job}`,
  description: motto,
})

/**
 * Trimming first keeps blank lines at either end of the introduction from becoming gaps. Empty
 * lines inside it survive the split and do become gaps.
 */
const createColumnIntroduction = ({ cover, name, subtitle, introduction, expertId }: Column): Block[] => [
  { hero: cover, title: name, subtitle },
  ...introduction.trim().split('\n').map(parseMarkdownLine),
  { heading: '主讲老师' },
  createExpertBlock(getExpert(expertId)),
]

function createTeamColumnIntroduction(column: TeamColumn): Block[] {
  const { title, subtitle, topic, courses, validityDays, coachId } = column
  // The hero's path is built from the topic, so a team column with a new topic needs a picture
  // with that name under `/static/cover/`.
  return [
    { hero: `/static/cover/${topic}-1.png`, title, subtitle },
    { heading: '你会学到' },
    { points: courses.map((course) => course.title) },
    { heading: '带队老师' },
    createExpertBlock(getExpert(coachId)),
    { heading: '学习时间' },
    { text: `加入后${validityDays}天内，全部课程都可以反复学习。` },
  ]
}

/** Returns the blocks for a file name: `member.svg`, or the id of a column such as `11.svg`. */
function findIntroduction(fileName: string): Block[] | undefined {
  // "11.svg" becomes "11", which is then looked up as an id. The name "member" is tested before
  // that, so it never reaches the lookup.
  const name = fileName.replace('.svg', '')
  if (name === 'member') return createMembershipIntroduction()
  const column = findColumn(name)
  // An unknown id passes `undefined` on, which `respondWithPicture` answers with status 404.
  return column && createColumnIntroduction(column)
}

function findTeamIntroduction(fileName: string): Block[] | undefined {
  const column = findTeamColumn(fileName.replace('.svg', ''))
  return column && createTeamColumnIntroduction(column)
}

/**
 * Only a missing introduction leads to the 404. An empty list of blocks is truthy and would still
 * be drawn.
 */
const respondWithPicture = (blocks: Block[] | undefined) =>
  blocks ? createSvgResponse(drawIntroduction(blocks)) : new Response(null, { status: 404 })

/**
 * Both routes use `raw` and return a `Response` themselves. They differ only in the lookup: the
 * same file name is searched among the columns in one and among the team columns in the other.
 */
export default defineEndpoints({
  '/introductions/*': { raw: (_request, { pathParam }) => respondWithPicture(findIntroduction(pathParam)) },
  // A team column is sold with a poster, which shows its introduction.
  '/team-posters/*': { raw: (_request, { pathParam }) => respondWithPicture(findTeamIntroduction(pathParam)) },
})
