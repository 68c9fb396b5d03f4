/** The pages about plans, and about goals. Their routes call both of them a "target". */
export const PLAN_PAGES = {
  home: 'pages/home/smallTarget/SmallTarget',
  templates: 'pages/home/createPlanList/CreatePlanList',
  form: 'pages/home/createPlan/CreatePlan',
  sharedPlan: 'pages/home/planDetail/PlanDetail',
  personalPlan: 'pages/home/personalPlanDetail/PersonalPlanDetail',
  photoCheckIn: 'pages/home/targetClick/TargetClick',
  log: 'pages/home/clockRecord/ClockRecord',
  ownCheckIns: 'pages/home/myClick/MyClick',
  members: 'pages/home/participant/Participant',
  rankingAndCalendar: 'pages/home/targetRecord/TargetRecord',
  explanation: 'pages/home/targetListExplain/TargetListExplain',
  goals: 'pages/home/addTarget/AddTarget',
  goal: 'pages/home/editTarget/EditTarget',
}

/** The `source` in the queries of these pages if the link has none. It is the server's code for how users got here. */
export const DEFAULT_PLAN_SOURCE = 1
