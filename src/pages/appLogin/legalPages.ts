/** Where the login page's legal texts stand, by their short names. */
export const legalPages: Record<string, string> = {
  服务使用协议: 'pages/agreement/agreement',
  用户协议: 'pages/privacy/privacy',
  隐私协议: 'pages/newPrivacy/NewPrivacy',
  免责声明: 'pages/disclaimers/Disclaimers',
}
