export const ROUTES = {
  intro: 'pages/grow/checkIntro/CheckIntro',
  sex: 'pages/grow/checkSex/CheckSex',
  personalData: 'pages/grow/improveData/ImproveData',
  result: 'pages/grow/newSelfCheckDetail/NewSelfCheckDetail',
  comparison: 'pages/grow/newContrastDetail/NewContrastDetail',
  newPost: 'pages/grow/releaseCheck/ReleaseCheck',
  suggestion: 'pages/grow/perfect/perfect',
  records: 'pages/grow/selfCheck/SelfCheck',
  fanRecords: 'pages/grow/fansCheckTable/FansCheckTable',
  friends: 'pages/grow/helpFriendCheck/HelpFriendCheck',
  fans: 'pages/grow/fansCheck/FansCheck',
  invite: 'pages/grow/inviteFriend/InviteFriend',
} as const

/** Opens the page of friends with `from` set to this, and the user picks the friend whom the next check is for. */
export const PICK_FRIEND = 'help'

/** Id of the form that friends, fans, invitations and the dashboard use. */
export const MAIN_FORM_ID = '1'

/** How the user has come to a check. The server knows more of these numbers, which the app only passes on. */
export const SOURCE = { FORM_LIST: '1', INVITATION: '2' } as const

/** Numbers of the server's share settings. */
export const SHARE_TYPE = { INVITATION: 8, RESULT: 9, COMPARISON: 17 } as const
