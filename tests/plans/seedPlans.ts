/** Plans and goals of the mock server's seed data that several tests use. */

/** 早睡早起: a personal plan of `main`, which is due today. */
export const DUE_PLAN_ID = 1

/** 早晚刷牙: a plan by `customer` with `main` as a member. Check-ins need photos. */
export const PHOTO_PLAN_ID = 2

/** 每天跳绳: a plan by `main` with many members, who can check in several times a day. Check-ins need photos. */
export const SHARED_PLAN_ID = 3

/** 每天八杯水: a personal plan of `main`, who has checked in today. */
export const DONE_PLAN_ID = 4

/** 睡前阅读: a shared plan by `teamLeader`, which `main` hasn't joined. */
export const UNJOINED_PLAN_ID = 5

/** 户外两小时: a personal plan of `main`, which isn't due today. */
export const NOT_DUE_PLAN_ID = 7

/** 夸夸孩子: a plan by `teacher` with `main` as a member. It accepts check-ins from 19:00 to 22:00. */
export const EVENING_PLAN_ID = 8

/** Returns the id of one of the plan's first check-ins. The seed data numbers the check-ins of each plan. */
export const getSeedCheckInId = (planId: number) => planId * 10_000 + 1

/** 餐餐有蔬菜: a template of which `main` has no plan yet. */
export const UNUSED_TEMPLATE_ID = 6

/** 喝够八杯水: a goal of `main`, who hasn't checked in today. */
export const GOAL_ID = 1

/** 早起: a goal of `main`, which accepts check-ins from 5:00 to 8:00. It has a long ranking. */
export const MORNING_GOAL_ID = 2

/** 每天走六千步: a goal of `main`, who has checked in today. */
export const DONE_GOAL_ID = 3

/** 亲子共读: a goal that `main` hasn't chosen. */
export const UNCHOSEN_GOAL_ID = 5
