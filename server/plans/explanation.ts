import { MAX_PICTURES } from '../../src/apis/records/circle'
import { DROPS } from '../database/plans/plans'

/** The page on which the app explains plans and drops. The endpoint converts the text to HTML. */
export const PLAN_EXPLANATION = `
## 怎样打卡
- 在计划的打卡日和时间段内，点“打卡”即可
- 需要图片的计划，每次上传1至${MAX_PICTURES}张
- 打卡可以同时分享到学习圈
## 水滴怎么算
- 每个计划当天第一次打卡，得 **${DROPS.FIRST_OF_DAY}** 滴水
- 可多次打卡的计划，之后每次再得 **${DROPS.REPEATED}** 滴
- 榜单按水滴多少排序
![water-3]
## 退出与删除
退出或删除计划后，该计划的打卡记录和水滴不再保留。`
