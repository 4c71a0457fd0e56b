import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LEGAL_LINKS } from "#ui/lib/brand.ts";

/** Nobody is asked to agree to pages that the build does not name. */
export const hasLegalPages = Boolean(LEGAL_LINKS.terms && LEGAL_LINKS.privacy);

/** "I agree to the Terms of Service and Privacy Policy", each leading to its page where the build names one. */
export function ConsentText({ guide }: { guide: string }) {
  return (
    <span>
      {translate("auth.signup.consentPrefix")}{" "}
      <LegalLink
        address={LEGAL_LINKS.terms}
        text={translate("auth.signup.consentTerms")}
        guide={`${guide}.terms-link`}
      />{" "}
      {translate("auth.signup.consentAnd")}{" "}
      <LegalLink
        address={LEGAL_LINKS.privacy}
        text={translate("auth.signup.consentPrivacy")}
        guide={`${guide}.privacy-link`}
      />
    </span>
  );
}

function LegalLink({ address, text, guide }: { address: string | null; text: string; guide: string }) {
  if (!address) return text;
  return (
    <a href={address} target="_blank" rel="noopener noreferrer" {...guideId(guide)}>
      {text}
    </a>
  );
}
