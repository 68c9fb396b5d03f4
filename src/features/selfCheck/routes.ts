export const ROUTES = {
  intro: 'pages/grow/checkIntro/CheckIntro',
  sex: 'pages/grow/checkSex/CheckSex',
  personalData: 'pages/grow/improveData/ImproveData',
  result: 'pages/grow/newSelfCheckDetail/NewSelfCheckDetail',
  comparison: 'pages/grow/newContrastDetail/NewContrastDetail',
  posting: 'pages/grow/releaseCheck/ReleaseCheck',
  suggestion: 'pages/grow/perfect/perfect',
  records: 'pages/grow/selfCheck/SelfCheck',
  fanRecords: 'pages/grow/fansCheckTable/FansCheckTable',
  friends: 'pages/grow/helpFriendCheck/HelpFriendCheck',
  fans: 'pages/grow/fansCheck/FansCheck',
  invite: 'pages/grow/inviteFriend/InviteFriend',
} as const

/** The friends page picks somebody for a new check. */
export const HELPING = 'help'

/** The form that friends, fans, invitations and the dashboard are about. */
export const MAIN_FORM = '1'

/** The ways into a check that matter to the app; the server counts others too. */
export const SOURCE = { FORM_LIST: '1', INVITATION: '2' } as const

export const SHARE_TYPE = { INVITATION: 8, RESULT: 9, COMPARISON: 17 } as const
