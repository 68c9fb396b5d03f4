import { defineAsyncComponent } from 'vue'

/** For what seldom has HTML to draw: the cleaner is the heaviest part of most pages, and comes only then. */
export const LateRichText = defineAsyncComponent(() => import('./RichText.vue'))
