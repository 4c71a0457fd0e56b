/*
 * Offers the shop's ways to reach support as links, taken from the build settings. The footer
 * checks `hasSupportContact` first and leaves the help menu out when neither a phone number nor an
 * email address is set.
 */
import { BUILD_SETTINGS } from "#shared/server/build-settings.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { phoneLink } from "#ui/lib/brand.ts";

const { supportPhone, supportEmail } = BUILD_SETTINGS;

/**
 * Computed once when the module loads; it is a constant and not a hook, so it can be read
 * anywhere.
 */
export const hasSupportContact = Boolean(supportPhone || supportEmail);

/**
 * Each link appears only if its value is set. The caller's `guide` is a prefix: `support.menu`
 * becomes `support.menu.call` and `support.menu.email`.
 */
export function SupportContactLinks({ guide }: { guide: string }) {
  return (
    <>
      {supportPhone && (
        <ContactLink
          icon="phoneHandset"
          label={translate("support.contact.phone")}
          value={supportPhone}
          href={phoneLink(supportPhone)}
          guide={`${guide}.call`}
        />
      )}
      {supportEmail && (
        <ContactLink
          icon="email"
          label={translate("support.contact.email")}
          value={supportEmail}
          href={`mailto:${supportEmail}`}
          guide={`${guide}.email`}
        />
      )}
    </>
  );
}

interface ContactLinkProps {
  icon: IconName;
  label: string;
  value: string;
  href: string;
  guide: string;
}

const ContactLink = ({ icon, label, value, href, guide }: ContactLinkProps) => (
  <a href={href} className="menu-row h-11" {...guideId(guide)}>
    <Icon name={icon} className="text-ink-2" />
    <span className="flex min-w-0 flex-col">
      <span className="text-label text-ink-3">{label}</span>
      <span className="truncate select-text">{value}</span>
    </span>
  </a>
);
