/** What `sanitizeHtml` keeps of a text: formatting, pictures and media. Everything else is removed. */

const splitWords = (text: string) => text.trim().split(/\s+/)

export const ALLOWED_TAGS = splitWords(`
  a abbr address article aside audio b big blockquote br caption center cite code col colgroup dd del div dl dt em
  fieldset figcaption figure font footer h1 h2 h3 h4 h5 h6 header hr i img ins label legend li mark nav ol p pre q rp rt
  ruby s section small source span strike strong sub sup table tbody td tfoot th thead tr u ul video
`)

export const ALLOWED_ATTRIBUTES = splitWords(`
  align alt bgcolor border cellpadding cellspacing color colspan controls dir face height href loop muted poster preload
  rowspan size span src start style title type valign width
`)

/** None of these can place an element over the rest of the app, as `position` could. */
export const ALLOWED_STYLE_PROPERTIES = splitWords(`
  align-items align-self
  background background-color background-image background-position background-repeat background-size
  border border-top border-right border-bottom border-left border-radius border-color border-style border-width
  border-collapse border-spacing
  color display
  flex flex-basis flex-direction flex-flow flex-grow flex-shrink flex-wrap
  font font-family font-size font-style font-weight
  gap height justify-content letter-spacing line-height list-style list-style-type
  margin margin-top margin-right margin-bottom margin-left
  padding padding-top padding-right padding-bottom padding-left
  max-width max-height object-fit text-align text-decoration text-indent vertical-align white-space width
  word-break word-spacing
`)
