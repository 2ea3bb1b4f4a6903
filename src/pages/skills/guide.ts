import { ref } from 'vue'

/**
 * Whether the guide for writing prompts is shown. All skills share this: once open, the guide stays so when the user
 * looks at another tab or goes on to another skill. `SkillCatalogue` closes it for the next visit.
 */
export const isGuided = ref(false)
