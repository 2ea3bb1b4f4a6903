import type { SkillText } from './texts'

export type TitledText = readonly [title: SkillText, text: SkillText]

/** Explains how to write the prompt of a skill. */
export interface PromptGuide {
  title?: SkillText
  intro?: SkillText
  parts?: readonly TitledText[]
  /** Ready-made rules that the user can insert into the prompt. */
  rules?: readonly TitledText[]
}

interface KnownTemplate {
  /** The icon in the list of templates, if the app doesn't know the one that the server names. */
  icon?: string
  /** Whether the user can change a skill's name and description in the app. */
  isNamedHere?: true
  /** Whether the skills find sales leads. Their content and requests have other fields than those of other skills. */
  isLead?: true

  promptTitle?: SkillText
  /** The maximum number of characters, if it isn't the usual one. */
  promptLimit?: number
  /** Whether the content is plain text, whatever the skill's `contentFormat` says. */
  isPlainText?: true
  /** Whether the user can only read the prompt, unless the content is plain text. */
  isPromptFixed?: true
  guide?: PromptGuide

  toolsTitle?: SkillText
  /** Tools that are shown even if the skill doesn't contain them, and whether they are then switched on. */
  ownTools?: Readonly<Record<string, boolean>>
  /** The names and descriptions of tools, if they differ from those in `tools.ts`. */
  toolTexts?: Readonly<Record<string, TitledText>>
  /** Whether the user can add and remove tools. */
  hasToolChoice?: true

  /** Whether the page of a skill also shows its follow-up tasks. */
  hasTasks?: true
  /** Whether the page of a skill has the link "Usage". */
  hasUsage?: true
}

/**
 * What is special about each of the platform's templates, and about the skills made from it, by the template's code.
 * The server can offer new templates at any time. They work without an entry here, with general texts.
 *
 * Two things depend on a part of the code, so that they also suit new templates: the icon of a skill (`SkillMark.vue`)
 * and the note that the tools for WeChat Moments are locked (`tools.ts`).
 */
export const knownTemplates: Readonly<Record<string, KnownTemplate>> = {
  // Skills that were made without a template.
  '': { isNamedHere: true, isPlainText: true },

  'human-voice': { icon: 'chat', isNamedHere: true, isPlainText: true },

  'create-sales-lead': {
    icon: 'user',
    isNamedHere: true,
    promptTitle: 'sales_lead.prompt_title',
    isLead: true,
  },

  'qorvik-human-handoff': {
    icon: 'users',
    promptTitle: 'prompt_title',
    guide: {
      title: 'writing_guide_details.title',
      intro: 'writing_guide_details.description',
      parts: [
        ['writing_guide_details.steps.trigger.title', 'writing_guide_details.steps.trigger.description'],
        ['writing_guide_details.steps.team.title', 'writing_guide_details.steps.team.description'],
        ['writing_guide_details.steps.process.title', 'writing_guide_details.steps.process.description'],
        ['writing_guide_details.recommended_title', 'writing_guide_details.recommended_content'],
        ['writing_guide_details.avoid_title', 'writing_guide_details.avoid_content'],
      ],
      rules: [
        ['writing_guide_details.templates.explicit_label', 'writing_guide_details.templates.explicit_rule'],
        ['writing_guide_details.templates.risk_label', 'writing_guide_details.templates.risk_rule'],
        ['writing_guide_details.templates.team_label', 'writing_guide_details.templates.team_rule'],
        ['writing_guide_details.templates.result_label', 'writing_guide_details.templates.result_rule'],
      ],
    },
    toolsTitle: 'wecom_tool.title',
  },

  'qorvik-proactive-order-follow-up': {
    icon: 'clock',
    promptTitle: 'proactive_follow_up.prompt_title',
    promptLimit: 12_000,
    guide: { intro: 'proactive_follow_up.prompt_description' },
    hasTasks: true,
  },

  'qorvik-voice-message-sender': {
    icon: 'mic',
    promptTitle: 'voice_message.editor.prompt_title',
    guide: {
      parts: [
        ['voice_message.editor.guide_call_title', 'voice_message.editor.guide_call_description'],
        ['voice_message.editor.guide_spoken_title', 'voice_message.editor.guide_spoken_description'],
        ['voice_message.editor.guide_fallback_title', 'voice_message.editor.guide_fallback_description'],
      ],
    },
    ownTools: { 'audio.text_to_speech': false, 'conversation.send_voice_message': false },
    hasToolChoice: true,
    hasUsage: true,
  },

  'qorvik-wecom-material-sender': { icon: 'image', promptTitle: 'material.prompt.title' },

  'qorvik-holiday-greeting': {
    icon: 'gift',
    promptTitle: 'holiday_greeting.editor.prompt_title',
    guide: { intro: 'holiday_greeting.editor.prompt_description' },
    toolTexts: {
      'audio.text_to_speech': [
        'holiday_greeting.editor.tools.tts.name',
        'holiday_greeting.editor.tools.tts.description',
      ],
      'conversation.send_voice_message': [
        'holiday_greeting.editor.tools.send.name',
        'holiday_greeting.editor.tools.send.description',
      ],
    },
  },

  'qorvik-smart-quotation': {
    icon: 'wallet',
    promptTitle: 'quotation.policy_title',
    isPromptFixed: true,
    guide: { intro: 'quotation.policy_description' },
    toolsTitle: 'quotation.tools.title',
    ownTools: { knowledge_search: true },
  },

  'wechat-moments-publish': { icon: 'megaphone' },
  'wechat-moments-engagement': { icon: 'star' },
}
