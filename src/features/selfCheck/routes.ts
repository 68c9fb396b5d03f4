/** The pages for health self-checks, and values in their queries that several pages use. */

export const ROUTES = {
  intro: 'pages/grow/checkIntro/CheckIntro',
  sex: 'pages/grow/checkSex/CheckSex',
  personalData: 'pages/grow/improveData/ImproveData',
  result: 'pages/grow/newSelfCheckDetail/NewSelfCheckDetail',
  comparison: 'pages/grow/newContrastDetail/NewContrastDetail',
  symptomGroup: 'pages/grow/symptomList/SymptomList',
  otherCategory: 'pages/grow/habitList/HabitList',
  newPost: 'pages/grow/releaseCheck/ReleaseCheck',
  suggestion: 'pages/grow/perfect/perfect',
  records: 'pages/grow/selfCheck/SelfCheck',
  fanRecords: 'pages/grow/fansCheckTable/FansCheckTable',
  friends: 'pages/grow/helpFriendCheck/HelpFriendCheck',
  fans: 'pages/grow/fansCheck/FansCheck',
  invite: 'pages/grow/inviteFriend/InviteFriend',
} as const

/**
 * The value of `from` in the query of the friends page if the user picks a friend for the next check. Otherwise the
 * page lists the friends' past checks.
 */
export const PICK_FRIEND = 'help'

/**
 * The id of the form with which users check their friends, and to which they invite others. It is a string, like all
 * ids in queries.
 */
export const MAIN_FORM_ID = '1'

/** The server's codes for what is shared. They decide the title and the picture of the shared link. */
export const SHARE_TYPE = { INVITATION: 8, RESULT: 9, COMPARISON: 17 } as const
