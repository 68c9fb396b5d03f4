/** The pages with the legal texts to which the login page links. */
export const LEGAL_PAGES = {
  serviceTerms: 'pages/agreement/agreement',
  userAgreement: 'pages/privacy/privacy',
  privacyPolicy: 'pages/newPrivacy/NewPrivacy',
  disclaimer: 'pages/disclaimers/Disclaimers',
}
